# The pages of the start script. Each fits 720 by 580 pixels. Only a click does anything but show.

# Name of each size in the Size menu, its name for the export, and its long and short side in millimetres.
set(size_a5 Small Small 210 148)
set(size_a4 Regular Standard 297 210)
set(size_a3 Large Large 420 297)

set(calendarDesigns Classic Elegant Sandy Impact Fresh Maroon Retro "Sun Kissed" Scarlett Salamanca)
# Where the month stands on the page, then the photos. Photos of 3:2 go from side to side in all but the small desk
# calendars, and those of 4:3 on the wall: neither must lose the heads at their upper edge.
set(grid_wall_a3 "0,209,277,191" "0,5,277,200")
set(grid_wall_a4 "0,140,190,137" "0,3,190,137")
set(grid_wall_a4_Scarlett "0,143,190,134" "0,3,190,137")  # the box behind its title begins where the month does
set(grid_desk_a3 "0,187,277,90" "0,5,277,186")
set(grid_desk_a4 "0,100,190,90" "0,5,190,99")
foreach(design Sandy Retro Scarlett)  # there, these have such a box, too
  set(grid_desk_a3_${design} "0,187,277,90" "0,5,277,178")
  set(grid_desk_a4_${design} "0,100,190,90" "0,5,190,91")
endforeach()
set(grid_desk_a3_Salamanca "0,140,277,137" "0,2,277,127")
set(grid_desk_a4_Salamanca "8,137,190,53" "0,3,190,122")

# Variables outlive a project, so the first page and every "Back" take back what later pages have said.
set(forget [[<undef id="stylePath"/><undef id="isFillPages"/><undef id="switchTabIsTurnedOn"/>]]
           [[<undef id="minNrPicsPerPage"/><undef id="maxNrPicsPerPage"/><undef id="nrPagesPerBook"/>]]
           [[<set id="layoutType" type="string">Template</set><set id="resizeLowRes" type="string">true</set>]])
string(JOIN "" forget ${forget})
# The first page forgets what was chosen from lists, too; a "Back" to them finds it again. A diary begins with a photo
# page every 2 weeks: the 54 of every week would stay half empty with the photos that most people add.
set(forgetLists [[<undef id="startMonth"/><undef id="startYear"/><undef id="months"/><undef id="isLarge"/>]]
                [[<set id="photoPageInterval" type="int">2</set>]])
string(JOIN "" forgetLists ${forgetLists})
set(toLayout [[<switch-tab id="layout-view"/>]])

# ---- Pieces. Each adds to the page that is being written.

function(put)
  string(JOIN "" text ${ARGN})
  set_property(GLOBAL APPEND_STRING PROPERTY startPage "${text}\n")
endfunction()

function(end_page id)
  get_property(page GLOBAL PROPERTY startPage)
  set_property(GLOBAL PROPERTY startPage "")
  set_property(GLOBAL APPEND_STRING PROPERTY startPages "<page id='${id}'>\n${page}</page>\n")
endfunction()

# tile(TAG NAME BACKGROUND WIDTH HEIGHT TOP [TAB_KEY_LAST] [LEFT pixels] [PICTURE name] [TEXTS style text ...]
#      [CLICK statements])
function(tile tag name background width height top)
  cmake_parse_arguments(PARSE_ARGV 6 tile "TAB_KEY_LAST" "LEFT;PICTURE" "TEXTS;CLICK")
  if(NOT tile_LEFT)
    set(tile_LEFT 6)
  endif()
  set(attributes)
  if(tile_TAB_KEY_LAST)
    set(attributes " tabKeyLast='true'")
  endif()
  set(elements)
  if(tile_PICTURE)
    set(elements "<element type='graphic' halign='centre' path='${graphics}/${tile_PICTURE}.png'/>")
  endif()
  while(tile_TEXTS)
    list(POP_FRONT tile_TEXTS style text)
    string(APPEND elements "<element type='text' halign='centre' style='${style}'>${text}</element>")
  endwhile()
  put("<${tag}${attributes}><tileInfo><size width='${width}' height='${height}'/><margins top='${top}' left='${tile_LEFT}' right='6'/>"
      "<background path='${graphics}/${background}.png'/><tooltip>${name}</tooltip>\n"
      "  <elements>${elements}</elements></tileInfo>\n  <onClick>" ${tile_CLICK} "</onClick></${tag}>")
endfunction()

# "Back", the step's title, and below them what has been chosen: the product, then these variables.
function(heading title step steps back)
  tile(button Back back 96 40 11 TAB_KEY_LAST LEFT 22 TEXTS tileName Back CLICK "${forget}<go-to-page id='${back}'/>")
  put("<padding size='10'/><p style='title'>${title}</p>"
      "<padding size='106'/><text style='quiet'>Step ${step} of ${steps} · ${productName}</text>")
  foreach(variable IN LISTS ARGN)
    put("<text style='quiet' variableName='${variable}'>·</text><padding size='4'/>")
  endforeach()
  put("<br/>")
endfunction()

function(create_doc result type shape size)
  list(GET size_${size} 1 exportSize)
  set(${result} "<create-doc productName='${type}' pageFormat='${shape}' pageSize='${size}' exportSize='${exportSize}' ${ARGN}/>"
      PARENT_SCOPE)
endfunction()

function(centimetres result millimetres)
  string(REGEX REPLACE "(.)$" ".\\1" text ${millimetres})
  string(REGEX REPLACE "\\.0$" "" text ${text})
  set(${result} ${text} PARENT_SCOPE)
endfunction()

# Sets `wide` and `high`, in millimetres, and `measures`.
macro(measure shape size)
  list(GET size_${size} 2 long)
  list(GET size_${size} 3 wide)
  set(high ${wide})
  if(${shape} STREQUAL Landscape)
    set(wide ${long})
  elseif(${shape} STREQUAL Portrait)
    set(high ${long})
  endif()
  centimetres(across ${wide})
  centimetres(down ${high})
  set(measures "${across} × ${down} cm")
endmacro()

# A tile that makes the project. The thing is drawn with so many pixels for a metre.
function(format_tile name type shape size thing width height scale next)
  measure(${shape} ${size})
  math(EXPR wide "${wide} * ${scale} / 1000")
  math(EXPR high "${high} * ${scale} / 1000")
  math(EXPR roomWidth "${width} - 12")
  math(EXPR roomHeight "${height} - 52")
  string(TOLOWER ${productPage}-${shape}-${size}-${thing} picture)
  draw_thing(${picture} ${roomWidth} ${roomHeight} ${thing} ${wide} ${high} ${productScene})
  draw_card(card ${width} ${height} 48)
  create_doc(create ${type} ${shape} ${size})
  tile(button "${name}" ${card} ${width} ${height} 9 PICTURE ${picture} TEXTS tileName "${name}" tileLine "${measures}"
       CLICK "<set id='chosenFormat' type='string'>${name}, ${measures}</set>${create}${next}")
endfunction()

# ---- Pages

# A row of shapes for each size, all to one scale.
function(format_page type steps next)
  heading("Choose a format" 2 ${steps} products)
  list(LENGTH ARGN rows)
  set(heights 264 240 166)
  set(scales 560 380 232)
  math(EXPR row "${rows} - 1")
  list(GET heights ${row} height)
  list(GET scales ${row} scale)
  foreach(size IN LISTS ARGN)
    list(GET size_${size} 0 sizeName)
    foreach(shape Landscape Portrait Square)
      string(TOLOWER ${shape} name)
      format_tile("${sizeName} ${name}" ${type} ${shape} ${size} ${productClosed} 240 ${height} ${scale} "${next}")
    endforeach()
    if(NOT size STREQUAL a3)
      put("<br/>")
    endif()
  endforeach()
  end_page(${productPage}-size)
endfunction()

function(style_page)
  heading("Choose a style" 3 4 ${productPage}-size chosenFormat)
  draw_card(card 144 176 46)
  draw_thing(plain 132 132 plain 114 60 beach)
  set(toPlain "<set id='styleLabel' type='string'>Plain</set><go-to-page id='${productPage}-plain'/>")
  put("<br/><generate-preview-buttons>")
  tile(nostyle-button Plain ${card} 144 176 5 PICTURE plain TEXTS tileName Plain CLICK "${toPlain}")
  tile(style-button Style ${card} 144 176 5 CLICK "<go-to-page id='${productPage}-photos'/>")
  put("</generate-preview-buttons>")
  end_page(${productPage}-style)
endfunction()

# photos_page(ID STEPS BACK HINT [RESULT] [PLAIN] CHOSEN variables)
function(photos_page id steps back hint)
  cmake_parse_arguments(PARSE_ARGV 4 page "RESULT;PLAIN" "" CHOSEN)
  heading("Add your photos" ${steps} ${steps} ${back} ${page_CHOSEN})
  if(NOT page_PLAIN)  # its options need the room
    put("<img path='${graphics}/prints.png'/>")
  endif()
  put("<br/><padding size='6'/><p style='text'>${hint}</p><padding size='6'/>"
      "<auto-fill-photo-folder-list autofillAdvancedOptionsCtrlName='options' textCtrlName='result'/>"
      "<padding size='14'/>")
  tile(button Create create 208 136 78 TEXTS action Create
       CLICK "<layout/><set-library-panel-default-photo-list/>${toLayout}")
  put("<br/>")
  if(page_RESULT)
    put("<padding size='6'/><p name='result' style='result'>Result:</p>")
  endif()
  put("<padding size='4'/><check-box width='default' height='default'>"
      "<items><item title='Advanced Options' type='bool' id='showsOptions'>true</item></items>"
      "<onSelect><flip flipDownCtrlName='autofillAdvancedOptions'/></onSelect></check-box><br/>\n"
      "<padding size='30'/><flip-down name='autofillAdvancedOptions' padding='8'><auto-fill-advanced-registry-options/>")
  if(page_PLAIN)
    put("<auto-fill-advanced-options name='options' displayOption='PhotoCtrl|PageCtrl' textCtrlName='result'/>\n")
    if(NOT productPage IN_LIST ownTemplates)
      put("<radio-button-group id='layoutType' type='string' orientation='horizontal' width='default' height='default'>"
          "<items><item title='Template layouts'>Template</item><item title='Grid layouts'>Grid</item>"
          "<item title='ACE layouts'>ACE</item></items></radio-button-group>\n")
    endif()
    put("<check-box width='default' height='default'><items>"
        "<item title='One photo fills each page' type='string' id='isFillPages'>true</item></items><onSelect/></check-box>")
  endif()
  put("</flip-down>")
  end_page(${productPage}-${id})
endfunction()

# ---- The kinds of product. Each writes the pages of the product named before it.

macro(product page name line tile scene closed)
  set(productPage ${page})
  set(productName ${name})
  set(productScene ${scene})
  set(productClosed ${closed})
  string(REPLACE "," ";" thing ${tile})
  draw_thing(${page} 132 120 ${thing} ${scene})
  list(APPEND productTiles "${page}|${name}|${line}")
endmacro()

function(book type)
  format_page(${type} 4 "<go-to-page id='${productPage}-style'/>" ${ARGN})
  style_page()
  set(hint "Add folders of photos and your book is laid out for you. Without any, you begin with an empty one.")
  photos_page(photos 4 ${productPage}-style "${hint}" RESULT CHOSEN chosenFormat styleLabel)
  photos_page(plain 4 ${productPage}-style "${hint}" RESULT PLAIN CHOSEN chosenFormat styleLabel)
endfunction()

function(flat type)
  format_page(${type} 2 "${toLayout}" a4)
endfunction()

function(cards)
  heading("Choose a fold" 2 2 products)
  foreach(card IN LISTS ARGN)
    string(REPLACE "," ";" card ${card})
    list(POP_FRONT card type shape fold)
    format_tile("${shape}, ${fold} fold" ${type} ${shape} a4 ${fold} 180 240 400 "${toLayout}")
  endforeach()
  end_page(${productPage}-size)
endfunction()

function(calendar type shape suffix)
  heading("Choose a design" 2 3 products)
  put("<br/><br/><padding size='6'/><text style='text'>First month</text><padding size='4'/>"
      "<start-date-combobox width='default' height='default'/>\n"
      "<padding size='24'/><text style='text'>Length</text><padding size='4'/>"
      "<combo-box id='months' type='int' width='default' height='default'><items><item title='12 months'>12</item>"
      "<item title='18 months'>18</item><item title='24 months'>24</item></items></combo-box>\n"
      "<padding size='24'/><text style='text'>Size</text><padding size='4'/>"
      "<combo-box id='isLarge' type='bool' width='default' height='default'><items>")
  set(sizes a4 a3)
  set(values false true)
  foreach(size isLarge IN ZIP_LISTS sizes values)
    measure(${shape} ${size})
    list(GET size_${size} 0 name)
    set(format_${size} "${name}, ${measures}")
    put("<item title='${format_${size}}'>${isLarge}</item>")
  endforeach()
  put("</items></combo-box><br/>")

  set(sheetWidth 116)
  math(EXPR sheetHeight "${sheetWidth} * ${high} / ${wide}")
  math(EXPR height "${sheetHeight} + 58")
  draw_card(card 144 ${height} 0 ${sheetWidth} ${sheetHeight})
  foreach(design IN LISTS calendarDesigns)
    string(MAKE_C_IDENTIFIER ${design} id)
    foreach(size IN LISTS sizes)
      set(grid ${grid_${productPage}_${size}_${id}} ${grid_${productPage}_${size}})
      list(POP_FRONT grid month places)
      create_doc(create_${size} ${type} ${shape} ${size}
                 "style='${design}${suffix}' gridRect='${month}' placeHolderList='${places}'")
      set(click_${size} "<set id='chosenFormat' type='string'>${format_${size}}</set>${create_${size}}")
    endforeach()
    draw_month(${productPage}-${id} ${sheetWidth} ${sheetHeight} "${create_a4}")
    if(design STREQUAL Maroon)
      put("<br/>")
    endif()
    tile(button ${design} ${card} 144 ${height} 8 PICTURE ${productPage}-${id} TEXTS tileName ${design}
         CLICK "<if condition='isLarge'>${click_a3}<else>${click_a4}</else></if>"
               "<set id='chosenDesign' type='string'>${design}</set><go-to-page id='${productPage}-photos'/>")
  endforeach()
  end_page(${productPage}-size)
  photos_page(photos 3 ${productPage}-size "Add a folder and the months take its photos in turn. One of them goes on the cover too."
              RESULT CHOSEN chosenFormat chosenDesign monthsTitle startTitle)
endfunction()

function(diary type)
  heading("Plan your year" 2 3 products)
  draw_thing(diary-open 720 300 week 380 268 ${productScene})
  create_doc(create ${type} Portrait a4)
  measure(Portrait a4)
  put("<img path='${graphics}/diary-open.png'/><br/>\n"
      "<padding size='44'/><text style='text'>First month</text><padding size='4'/>"
      "<start-date-combobox width='default' height='default'/>\n"
      "<padding size='24'/><text style='text'>A photo page</text><padding size='4'/>"
      "<combo-box id='photoPageInterval' type='int' width='default' height='default'><items>"
      "<item title='every week'>1</item><item title='every 2 weeks'>2</item><item title='every 4 weeks'>4</item>"
      "</items></combo-box><padding size='24'/>")
  tile(button Next next 160 56 13 TEXTS action Next
       CLICK "<set id='chosenFormat' type='string'>${measures}</set>${create}"
             "<set id='isFillPages' type='string'>true</set><go-to-page id='${productPage}-photos'/>")
  end_page(${productPage}-size)
  photos_page(photos 3 ${productPage}-size "Add a folder and each photo page takes one of its photos, by their names. One goes on the cover too."
              RESULT CHOSEN chosenFormat startTitle photoPageIntervalTitle)
endfunction()

function(write_script)
  get_property(laterPages GLOBAL PROPERTY startPages)
  set_property(GLOBAL PROPERTY startPages "")
  foreach(style title,18,2b3a47 text,10,2b3a47 quiet,10,5d6c77 result,11,146f7a action,18,ffffff tileName,10,1c2831
                tileLine,8,66747f)
    string(REPLACE "," ";" style ${style})
    list(POP_FRONT style id size colour)
    put("<text-style id='${id}' font='Liberation Sans' size='${size}' colour='${colour}'/>")
  endforeach()
  put("${forget}${forgetLists}\n<padding size='6'/><p style='title'>What would you like to make?</p>")
  draw_card(card 144 176 52)
  set(count 0)
  foreach(product IN LISTS productTiles)
    string(REPLACE "|" ";" product "${product}")
    list(POP_FRONT product page name line)
    if(count EQUAL 5 OR count EQUAL 10)
      put("<br/>")
    endif()
    math(EXPR count "${count} + 1")
    tile(button ${name} ${card} 144 176 11 PICTURE ${page} TEXTS tileName ${name} tileLine ${line}
         CLICK "<go-to-page id='${page}-size'/>")
  endforeach()
  end_page(products)
  get_property(firstPage GLOBAL PROPERTY startPages)

  set(staged ${CMAKE_CURRENT_BINARY_DIR}/start/StartTab)
  file(CONFIGURE OUTPUT ${staged}/start-script.xml @ONLY CONTENT
       "<?xml version='1.0' encoding='UTF-8'?>\n<script><pages>\n@firstPage@@laterPages@</pages></script>\n")
  pack(StartTab packages "<xml path='start-script.xml'/>" ${staged}/start-script.xml)
endfunction()
