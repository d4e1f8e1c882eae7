/*
 * Reads a finished PDF, changes page layout, colour space and page size as asked, and writes the
 * result through the caller's function. Only dictionaries change; the streams are copied as they
 * are. A failure to write is kept in the pipeline until the library has returned, then thrown.
 */
#include "engine/platform/pdfviewing.h"

#define POINTERHOLDER_TRANSITION 4  // the library's standard pointers
#include <qpdf/Pipeline.hh>
#include <qpdf/QPDF.hh>
#include <qpdf/QPDFWriter.hh>

#include "engine/platform/utf8.h"

namespace Ov {
namespace {

using Object = QPDFObjectHandle;

class WritePipeline : public Pipeline {
public:
    explicit WritePipeline(const PdfCanvas::Write& write) : Pipeline("file", nullptr), m_write(write) {}

    /// The library also writes from destructors, which nothing may leave.
    void write(const unsigned char* bytes, size_t count) override {
        try {
            if (!failure) m_write({bytes, count});
        } catch (...) {
            failure = std::current_exception();
        }
    }
    void finish() override {}

    std::exception_ptr failure;

private:
    // Only a reference: the function must outlive the pipeline.
    const PdfCanvas::Write& m_write;
};

// Handles share their object, so a change to the result reaches the document.
Object dictionaryIn(Object parent, const std::string& key) {
    if (!parent.getKey(key).isDictionary()) parent.replaceKey(key, Object::newDictionary());
    return parent.getKey(key);
}

void setDefaultRgb(QPDF& pdf, const std::vector<uint8_t>& profile) {
    Object stream = Object::newStream(&pdf, std::string(profile.begin(), profile.end()));
    // The number of colour components, which a profile stream must state.
    stream.getDict().replaceKey("/N", Object::newInteger(3));
    // Indirect, so that all pages refer to one profile.
    const Object space =
        pdf.makeIndirectObject(Object::newArray(std::vector<Object>{Object::newName("/ICCBased"), stream}));
    for (const Object& page : pdf.getAllPages())
        dictionaryIn(dictionaryIn(page, "/Resources"), "/ColorSpace").replaceKey("/DefaultRGB", space);
}

// PDF counts upwards from the bottom, so this cuts the right and lower edges: 0 0 600 800 less 10
// becomes 0 10 590 800.
void cutPages(QPDF& pdf, double points) {
    for (Object page : pdf.getAllPages()) {
        Object::Rectangle box = page.getKey("/MediaBox").getArrayAsRectangle();
        box.urx -= points;
        box.lly += points;
        page.replaceKey("/MediaBox", Object::newArray(box));
    }
}

}  // namespace

void copyPdfForViewing(const wxString& path, const PdfViewing& viewing, const PdfCanvas::Write& write) {
    QPDF pdf;
    pdf.setSuppressWarnings(true);
    // A damaged file throws instead of being rebuilt.
    pdf.setAttemptRecovery(false);
    pdf.processFile(toUtf8(path).c_str());
    if (viewing.twoPageRight) pdf.getRoot().replaceKey("/PageLayout", Object::newName("/TwoPageRight"));
    if (!viewing.rgbProfile.empty()) setDefaultRgb(pdf, viewing.rgbProfile);
    if (viewing.cutAway > 0) cutPages(pdf, viewing.cutAway);

    WritePipeline file(write);
    QPDFWriter writer(pdf);
    writer.setOutputPipeline(&file);
    writer.setStreamDataMode(qpdf_s_preserve);
    writer.write();
    if (file.failure) std::rethrow_exception(file.failure);
    // Suppressed warnings are still collected. They count as failure, though the copy has been
    // written by then.
    if (pdf.anyWarnings()) throw std::runtime_error(pdf.getWarnings().front().what());
}

}  // namespace Ov
