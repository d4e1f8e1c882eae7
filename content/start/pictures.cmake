# The pictures of the start tab, each drawn in two sizes when the first page asks for it, and the packing of both packages.
set(graphics pkg://StartTabGraphics)
set(drawings ${CMAKE_CURRENT_LIST_DIR}/pictures)
set(drawn ${CMAKE_CURRENT_BINARY_DIR}/start/StartTabGraphics)
set(startScenes lake beach meadow dunes city forest)
file(MAKE_DIRECTORY ${drawn})

# Fills the caller's variables into a drawing of pictures/, which may use these scenes.
function(draw_picture name drawing)
  get_property(known GLOBAL PROPERTY startPictures)
  if(${drawn}/${name}.png IN_LIST known)
    return()
  endif()
  set_property(GLOBAL APPEND PROPERTY startPictures ${drawn}/${name}.png ${drawn}/${name}@2x.png)
  list(TRANSFORM ARGN REPLACE ".+" "${textures}/\\0.png")
  set(source ${textures}/start-${name}.svg)  # a drawing reaches only what lies beside it
  configure_file(${drawings}/${drawing}.svg ${source} @ONLY)
  add_custom_command(OUTPUT ${drawn}/${name}.png ${drawn}/${name}@2x.png
    COMMAND ${RSVG_CONVERT} ${source} -o ${drawn}/${name}.png
    COMMAND ${RSVG_CONVERT} --zoom 2 ${source} -o ${drawn}/${name}@2x.png DEPENDS ${source} ${ARGN} VERBATIM)
endfunction()

# A product in the middle of its room.
function(draw_thing name roomWidth roomHeight thing width height scene)
  math(EXPR x "(${roomWidth} - ${width}) / 2")
  math(EXPR y "(${roomHeight} - ${height}) / 2 - 6")
  draw_picture(${name} things ${scene})
endfunction()

# The ground of a tile, and its name in `result`. The foot is for the texts; a sheet of paper can cast a shadow.
function(draw_card result width height foot)
  set(sheet ${ARGN} 0 0)
  list(POP_FRONT sheet sheetWidth sheetHeight)
  math(EXPR cardWidth "${width} - 12")
  math(EXPR cardHeight "${height} - 10")
  math(EXPR stageHeight "${height} - ${foot} - 4")
  draw_picture(card-${width}x${height}-${foot} card)
  set(${result} card-${width}x${height}-${foot} PARENT_SCOPE)
endfunction()

# A page of the calendar that the element creates.
function(draw_month name width height element)
  set_property(GLOBAL APPEND PROPERTY startMonths ${drawn}/${name}.png ${drawn}/${name}@2x.png)
  set_property(GLOBAL APPEND_STRING PROPERTY startMonthList
               "<month name='${name}' width='${width}' height='${height}'>${element}</month>\n")
endfunction()

# Makes the package of a staged folder, as a part of the target.
function(pack package target items)
  set(staged ${CMAKE_CURRENT_BINARY_DIR}/start/${package})
  file(CONFIGURE OUTPUT ${staged}/meta.xml @ONLY CONTENT
       "<?xml version='1.0' encoding='UTF-8'?>\n<package><name>@package@</name><version>1</version>
<displayName>Start</displayName><copyright>© Orvela</copyright><releaseDate>@releaseDate@</releaseDate>
<items>@items@</items></package>\n")
  # What is no longer made must not be packed.
  file(GLOB old ${staged}/*.png)
  list(REMOVE_ITEM old ${ARGN})
  if(old)
    file(REMOVE ${old})
  endif()
  add_custom_command(OUTPUT ${installed}/${package}.qpk
    COMMAND orvela-pack ${staged} ${installed}/${package}.qpk
    DEPENDS ${staged}/meta.xml ${ARGN} ${keys} orvela-pack VERBATIM)
  add_custom_target(${package} DEPENDS ${installed}/${package}.qpk)
  add_dependencies(${target} ${package})
endfunction()

function(pack_pictures)
  foreach(name back next create)
    draw_picture(${name} ${name})
  endforeach()
  draw_picture(prints prints ${startScenes})
  add_custom_command(OUTPUT ${drawn}/dummy.jpg
    COMMAND ${draw} image ${drawings}/dummy.jpg.svg ${textures} ${drawn}/dummy.jpg
    DEPENDS ${drawings}/dummy.jpg.svg ${textures}/lake.png VERBATIM)

  get_property(months GLOBAL PROPERTY startMonths)
  get_property(monthList GLOBAL PROPERTY startMonthList)
  set(home ${CMAKE_CURRENT_BINARY_DIR}/start)
  file(CONFIGURE OUTPUT ${home}/months.xml @ONLY CONTENT "<months year='@calendarYear@'>\n@monthList@</months>\n")
  list(TRANSFORM startScenes REPLACE ".+" "${textures}/\\0.png" OUTPUT_VARIABLE photos)
  set(source ${CMAKE_CURRENT_FUNCTION_LIST_DIR}/drawmonths.cpp)
  add_executable(orvela-months ${source})
  target_link_libraries(orvela-months PRIVATE orvela-spreadpicture)
  # Like the tool of the layouts it has a home of its own, and doesn't run again for every change of the engine.
  add_custom_command(OUTPUT ${months}
    COMMAND ${CMAKE_COMMAND} -E env HOME=${home} --unset=XDG_CONFIG_HOME --unset=XDG_DATA_HOME
            --unset=XDG_CACHE_HOME $<TARGET_FILE:orvela-months> ${home}/months.xml ${photos}
    DEPENDS ${home}/months.xml ${photos} ${source} ${CMAKE_SOURCE_DIR}/src/engine/model/calendar/calendargrid.cpp
            ${CMAKE_SOURCE_DIR}/src/engine/model/doctypes/calendarstylepresets.cpp
    WORKING_DIRECTORY ${drawn} VERBATIM)

  get_property(files GLOBAL PROPERTY startPictures)
  list(APPEND files ${months} ${drawn}/dummy.jpg)
  list(TRANSFORM files REPLACE "^.*/(.+)$" "<graphic path='\\1'/>\n" OUTPUT_VARIABLE items)
  string(JOIN "" items ${items})
  pack(StartTabGraphics pictures "${items}" ${files})
  add_dependencies(StartTabGraphics packages orvela-months)
endfunction()
