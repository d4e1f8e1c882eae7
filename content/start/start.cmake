# The start tab: the package "StartTab" with its script, and "StartTabGraphics" with the pictures. A script can't
# compute, so every page is written out, from the tables below.
set(releaseDate 2026-12-26)
set(calendarYear 2027)  # of the months that the calendar designs show

include(${CMAKE_CURRENT_LIST_DIR}/pictures.cmake)
include(${CMAKE_CURRENT_LIST_DIR}/pages.cmake)

# Their templates are what these promise, so they offer no layouts without them.
set(ownTemplates scrapbook recipes)

# The products in the order of their tiles. The tile shows a drawing of pictures/things.svg, so wide and high, with a
# scene of textures/ on it; the formats show the closed thing. The sizes are those of the product's Size menu.
#       page       name                 line                        tile            scene   closed
product(photobook  "Photobook"          "Classic, 20–200 pages"     hardcover,98,72 lake    hardcover)
book(Photobook a4 a3)
product(layflat    "Lay-flat book"      "Opens flat, 20–120 pages"  spread,114,68   dunes   hardcover)
book(LayflatPhotobook a4 a3)
product(album      "Flush-mount album"  "On board, 20–100 pages"    boards,78,72    beach   boards)
book(FlushMount a4 a3)
product(windowed   "Windowed book"      "A window in its cover"     window,98,72    meadow  window)
book(KVW::WindowedPhotobook a4)
product(scrapbook  "Scrapbook"          "Spiral, 20–120 pages"      scraps,82,80    forest  scraps)
book(Scrapbook a4 a3)
product(recipes    "Recipe book"        "Lies open in the kitchen"  recipes,64,86   tart    recipes)
book(Recipebook a4 a3)
product(booklet    "Booklet"            "Stapled, 8–48 pages"       stapled,62,86   city    stapled)
book(Booklet a5 a4 a3)
product(diary      "Diary"              "A week on each page"       week,112,78     beach   week)
diary(Diary)
product(wall       "Wall calendar"      "A month on each page"      wall,62,86      meadow  wall)
calendar(Calendar::MonthPerPage Portrait "")
product(desk       "Desk calendar"      "Stands by itself"          desk,76,76      forest  desk)
calendar(Calendar::DesktopCalendar Square " Desk")
product(card       "Greeting card"      "Folded, in four ways"      side,58,80      dunes   side)
cards(GiftCard::LandscapeTopBound,Landscape,top GiftCard::PortraitLeftBound,Portrait,side
      GiftCard::SquareTopBound,Square,top GiftCard::SquareLeftBound,Square,side)
product(promo      "Promo card"         "Printed on both sides"     flat,88,60      city    flat)
flat(Generic::PromoCard)
product(stationery "Stationery cover"   "Dresses your notebook"     notebook,62,86  lake    notebook)
flat(CoverOnly::StationeryCoverOnly)
product(mat        "Mouse mat"          "Your photo, every day"     mat,100,74      beach   mat)
flat(Generic::MouseMat)

write_script()
pack_pictures()
