#include <gtest/gtest.h>
#include <wx/arrstr.h>
#include <wx/ffile.h>

#include "engine/core/xmldocument.h"
#include "engine/values/standardframecatalogue.h"

namespace Ov {
namespace {

/// Old projects name frames by their styles alone, so the packages must hold exactly what the catalogue
/// promises.
TEST(ShippedFrames, StandInThePackagesThatTheCatalogueNames) {
    const std::pair<const char*, int> packages[] = {
        {"StandardFrames1", 26}, {"StandardFrames2", 14}, {"StandardFrames3", 20}};
    for (const auto& [package, expected] : packages) {
        wxString text;
        ASSERT_TRUE(wxFFile(wxString(ORVELA_CONTENT "/packages/") + package + "/meta.xml")
                        .ReadAll(&text, wxConvUTF8));
        XmlDocument document;
        document.parse(text);
        int count = 0;
        auto frame = document.root()->firstChildElement("items")->firstChildElement("frame");
        for (; frame; frame = frame->nextSiblingElement("frame")) {
            ++count;
            const wxString path = frame->getAttribute("path");
            EXPECT_EQ(StandardFrameCatalogue::getPackage(path), package) << path;
            // The smaller pictures are cut from these numbers by 6 and 15, without a remainder.
            for (const char* rectangle : {"innerRect", "outerRect", "middleRect", "pattern"})
                for (const wxString& number : wxSplit(frame->getAttributeOrDefault(rectangle, ""), ','))
                    EXPECT_EQ(wxAtoi(number) % 30, 0) << path;
            if (const int pattern = wxAtoi(frame->getAttributeOrDefault("pattern", ""))) {
                const wxArrayString middle = wxSplit(frame->getAttribute("middleRect"), ',');
                EXPECT_EQ(wxAtoi(middle[2]) % pattern + wxAtoi(middle[3]) % pattern, 0) << path;
            }
        }
        EXPECT_EQ(count, expected);
    }
}

}  // namespace
}  // namespace Ov
