/*
 * Words the question asked before pages are added to a flush mount album, with the threshold for
 * this product taken from the settings.
 */
#include "engine/model/doctypes/flushmount.h"

#include "engine/settings/appsettings.h"

namespace Ov::DocType {

wxString FlushMount::getPageStockWarning() const {
    return translate(
        "Note: The 1.1mm thick Flush Mount pages are only available up to 35 spreads (%d pages).\n\n"
        "The thinner 0.6mm pages are available up to 50 spreads (100 pages).\n\n"
        "Continue with add pages?",
        AppSettings::getInstance().getNrPagesWarningThreshold(typeName));
}

}  // namespace Ov::DocType
