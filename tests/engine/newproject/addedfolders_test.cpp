/*
 * Adds photos in two lots to a book that was created in a style before any were chosen, by way of
 * the Sort list, then stores the list in the inner pages and lays them out. Read page by page, the
 * book must show all 30 files in the order of their names and keep no empty place.
 */
#include "engine/autolayout/sortdoc.h"
#include "engine/model/page/photoplace.h"
#include "newproject.h"

using namespace Ov;

namespace {

using AddedFolders = StartTab::NewProject;

TEST_F(AddedFolders, FillThePagesOfABookThatWasMadeInAStyleWithoutPhotos) {
    const PhotosInFolder photos(30);
    const auto fileOf = [&](int photo) { return wxString::Format("%s/%04d.jpg", photos.path, photo); };
    for (const char* style : {"Linen", "Gallery"}) {
        SCOPED_TRACE(style);
        variables.setString("stylePath", wxString::Format("pkg://%s/%s_LS.qbk", style, style));
        OvDoc& book = create("Photobook");
        fillWithChosenFolders();
        SortDoc list = SortDoc::convertFrom(book);
        int next = 0;
        // The first lot is photos 0 to 11, the second 12 to 29; each is inserted at the current
        // end of the list.
        for (const int end : {12, 30}) {
            OvPage folder;
            while (next < end) folder.addObject(OvPicture("file://" + fileOf(next++), 90, false));
            list.insertItems({list.getCount()}, Sort::makeInsertedItems(folder), 4);
        }
        storeInnerPages(book, list.convertTo(book));
        layOut();

        EXPECT_EQ(book.getNrPages(), 20);
        int expected = 0;
        for (int page = 1; page <= book.getNrPages(); ++page) {
            std::vector<wxString> shown = photosOn(book, page, page);
            // The order within one page is free, but no photo may move to another page.
            std::ranges::sort(shown);
            for (const wxString& file : shown) EXPECT_EQ(file, fileOf(expected++)) << page;
            EXPECT_TRUE(std::ranges::none_of(book.getPage(page).objects(), isEmptyPlace)) << page;
        }
        EXPECT_EQ(expected, 30);
    }
}

}  // namespace
