#include "engine/core/translation.h"

#include <mutex>

namespace Ov {

namespace {

std::mutex mutex;
Translator current;

wxString translate(const wxString& text, bool isFormat) {
    // A copy, because the translator may take locks of its own.
    const Translator translator = [] {
        const std::lock_guard lock(mutex);
        return current;
    }();
    return translator ? translator(text, isFormat) : text;
}

}  // namespace

void setTranslator(Translator translator) {
    const std::lock_guard lock(mutex);
    current = std::move(translator);
}

wxString translateText(const wxString& text) {
    return translate(text, false);
}
wxString translateFormat(const wxString& format) {
    return translate(format, true);
}

}  // namespace Ov
