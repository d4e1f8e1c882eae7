#include "engine/export/docwarninglist.h"
#include "engine/newproject/newproject.h"
#include "engine/newproject/styles.h"

namespace Ov::StartTab {

/// Each gets as small as it must to print well, so that there is nothing to warn of.
TEST_F(NewProject, NoAutomaticPageWarnsOfSmallPhotos) {
    const PhotosInFolder folder(24, 480);
    for (const wxString shape : {"Landscape", "Portrait", "Square"}) {
        const auto styles = listStyles(create("Photobook", shape).getDocType());
        for (size_t style = 0; style <= styles.size(); ++style) {
            const OvDoc& book = create("Photobook", shape);
            variables.setString("layoutType", "Template");
            variables.setString("stylePath", "No Style");
            if (style > 0) declareStyle(variables, styles[style - 1], false);
            ASSERT_TRUE(fill(folder));
            layOut();
            EXPECT_EQ(DocWarningList(book).count(DocWarningCategory::Quality), 0) << shape << ", " << style;
        }
    }
}

}  // namespace Ov::StartTab
