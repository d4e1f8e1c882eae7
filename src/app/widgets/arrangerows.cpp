#include "app/widgets/arrangerows.h"

#include "app/widgets/commandid.h"

namespace Ov {

using namespace CommandId;
using namespace Rows;

MenuRows layerRows() {
    return {
        item("Bring to front\tCtrl+Shift+.", bringToFront),
        item("Bring forward\tCtrl+.", bringForward),
        item("Send backward\tCtrl+,", sendBackward),
        item("Send to back\tCtrl+Shift+,", sendToBack),
    };
}

MenuRows relativeAlignRows() {
    return {
        item("&Horizontal centre\tCtrl+Num 0", centreHorizontally),
        item("&Vertical centre\tCtrl+Num .", centreVertically),
        separator,
        item("&Left\tCtrl+Num 4", alignLeft),
        item("&Top\tCtrl+Num 8", alignTop),
        item("&Right\tCtrl+Num 6", alignRight),
        item("&Bottom\tCtrl+Num 2", alignBottom),
    };
}

MenuRows alignToPageRows() {
    return {
        item("&Centre\tAlt+Num 5", centreOnPage),
        item("&Horizontal centre\tAlt+Num 0", centreOnPageHorizontally),
        item("&Vertical centre\tAlt+Num .", centreOnPageVertically),
        separator,
        item("&Left\tAlt+Num 4", alignToPageLeft),
        item("T&op Left\tAlt+Num 7", alignToPageTopLeft),
        item("&Top\tAlt+Num 8", alignToPageTop),
        item("To&p Right\tAlt+Num 9", alignToPageTopRight),
        item("&Right\tAlt+Num 6", alignToPageRight),
        item("Botto&m Right\tAlt+Num 3", alignToPageBottomRight),
        item("&Bottom\tAlt+Num 2", alignToPageBottom),
        item("Bottom Le&ft\tAlt+Num 1", alignToPageBottomLeft),
    };
}

MenuRows sizeToRows() {
    return {
        item("Fill page", fillPage),
        item("Fit page", fitPage),
        separator,
        item("Fill safe area", fillSafeArea),
        item("Fit safe area", fitSafeArea),
        separator,
        item("&Largest\tCtrl+Alt+Num +", sizeToLargest),
        item("&Smallest\tCtrl+Alt+Num -", sizeToSmallest),
        separator,
        item("&Widest\tCtrl+Alt+Num 6", sizeToWidest),
        item("&Narrowest\tCtrl+Alt+Num 4", sizeToNarrowest),
        separator,
        item("&Tallest\tCtrl+Alt+Num 8", sizeToTallest),
        item("&Shortest\tCtrl+Alt+Num 2", sizeToShortest),
    };
}

MenuRows spacingRows() {
    return {
        item("Equal horizontal", equalHorizontalSpacing),
        item("Equal vertical", equalVerticalSpacing),
        separator,
        item("Clear horizontal", clearHorizontalSpacing),
        item("Clear vertical", clearVerticalSpacing),
    };
}

MenuRows textStyleRows() {
    return {
        disabled(radio("&Heading", headingStyle)),  disabled(radio("&Paragraph", paragraphStyle)),
        disabled(radio("&Caption", captionStyle)),  disabled(radio("C&over", coverStyle)),
        disabled(radio("Cu&stom...", customStyle)),
    };
}

MenuRows textAlignmentRows() {
    return {
        disabled(radio("&Left", alignTextLeft)),
        disabled(radio("&Centre", alignTextCentre)),
        disabled(radio("&Right", alignTextRight)),
    };
}

}  // namespace Ov
