/*
 * Turns what goes wrong while pages are rendered into errors and texts for the user. The central
 * function is called from within a handler, throws the current exception again and sorts it by
 * type. Its two helpers put page and photo into the text, and the one for lack of memory also logs
 * the state of the memory. The other functions only build texts or an error and leave the throwing
 * to their caller.
 */
#include "engine/export/renderfailure.h"

#include <Magick++.h>

#include "engine/core/exceptiontext.h"
#include "engine/core/textexception.h"
#include "engine/export/exportcontext.h"
#include "engine/model/doctypes/base.h"
#include "engine/model/document/ovdoc.h"
#include "engine/settings/programenvironment.h"
#include "engine/settings/translate.h"

namespace Ov::Export {
namespace {

constexpr char memoryAdvice[] =
    "\n\nThere is not enough virtual memory on your computer to finish the export of your Master "
    "File.\n\nFor instructions on solving this problem please refer to the topic on virtual memory in "
    "your computer's help. You may need to double the maximum amount of virtual memory available then "
    "restart your computer. We also advise that you run as few other programs as possible while "
    "exporting.";

constexpr char imageTooLarge[] =
    "The image '%s' on page %d could not be exported as it requires too much memory.\n\nTry the "
    "following:\n - reduce size of extremely large images to a size suitable for Orvela software\n - try "
    "pre-cropping images that are heavily cropped\n - try removing frames\n - try clearing rotation\n - "
    "disable Auto Enhance\n - restart your computer";

void logMemoryStatus() {
    wxLogMessage("%s", ProgramEnvironment::getMemoryStatusText());
}

}  // namespace

// Page 12 gives "Page: 12"; for 0 and below the document type supplies a name. As that is no
// number, the placeholder is replaced as text and not formatted.
wxString pageLine(const OvDoc& document, int page) {
    wxString line = translate("\nPage: %d");
    line.Replace("%d", page > 0 ? wxString::Format("%d", page) : document.getDocType().getPageName(page));
    return line;
}

ExpErr unreadablePhotos(const wxString& paths) {
    return {ExpErr::photo, 1, 0, translate("These photos are missing or can't be read:") + paths};
}

wxString describeLackOfMemory() {
    logMemoryStatus();
    return translate(wxString("Export failure: out of memory (code 2)") + memoryAdvice);
}

// Must be called while an exception is being handled: without one, the bare throw below ends the
// program. What one of the handlers throws isn't caught by those after it, so a failure is wrapped
// only once.
void rethrowAsRenderFailure(int page, const wxString& photoPath) {
    const auto failure = [&](int subcode, const wxString& start, const wxString& text) {
        return ExpErr(125, subcode, 0, translate(start + "\nPage: %d Path: '%s'", text, page, photoPath));
    };
    const auto outOfMemory = [&](int subcode, const wxString& start) {
        logMemoryStatus();
        return ExpErr(125, subcode, 0,
                      translate(start + memoryAdvice + "\n\nPage: %d Path: '%s'", page, photoPath));
    };
    try {
        throw;
    } catch (const ExpErr&) {
        throw;
    } catch (const Stopped&) {
        throw;
    } catch (const Magick::Warning& warning) {
        throw failure(1, "ImageMagick warning '%s'", textOf(warning));
    } catch (const Magick::ErrorResourceLimit&) {
        // ErrorResourceLimit is a kind of Magick::Error, and that a kind of Magick::Exception, so
        // the narrower type has to come first. Behind the wider one it would lose the advice on
        // memory.
        throw outOfMemory(1, "Export failure: Out of memory (code 3)");
    } catch (const Magick::Error& error) {
        logMemoryStatus();
        throw failure(1, "ImageMagick error '%s'", textOf(error));
    } catch (const Magick::Exception& exception) {
        throw failure(1, "ImageMagick exception '%s'", textOf(exception));
    } catch (const std::bad_alloc&) {
        // Derives from std::exception, as Magick::Exception does, and so has to stand before that
        // handler.
        throw outOfMemory(2, "Export failure: out of memory (code 1)");
    } catch (const TextException& error) {
        throw failure(4, "Export failure: %s", error.message());
    } catch (const wchar_t* text) {
        throw failure(5, "Export failure: %s", text);
    } catch (const char* text) {
        throw failure(6, "Export failure: %s", wxString::FromUTF8(text));
    } catch (const std::exception& exception) {
        throw failure(7, "Export failure: %s", textOf(exception));
    } catch (...) {
        logMemoryStatus();
        // Photo before page, as the placeholders of this text have it; the other texts name the
        // page first.
        throw ExpErr(125, 8, 0, translate(imageTooLarge, photoPath, page));
    }
}

}  // namespace Ov::Export
