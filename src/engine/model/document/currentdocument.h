#pragma once

#include <memory>

class OvDoc;

namespace Ov {

/// The document that the calling thread works on, otherwise the one in the window. Null when there is none.
std::shared_ptr<OvDoc> currentDocument();

/// The document in the window alone; only it has a selection on the canvas.
std::shared_ptr<OvDoc> windowDocument();
void setWindowDocument(std::shared_ptr<OvDoc> document);

/// Names the document that this thread works on for as long as the object lives. Texts and captions know only
/// the names of their styles, and look them up there: so whoever makes pictures, measures texts, draws or
/// exports needs it, unless for the document in the window. What OvDoc does itself names its document. The
/// document must live at least as long. They may be nested.
class WorkingDocument {
public:
    explicit WorkingDocument(OvDoc& document);
    ~WorkingDocument();
    WorkingDocument(const WorkingDocument&) = delete;
    WorkingDocument& operator=(const WorkingDocument&) = delete;

private:
    OvDoc* const m_previous;
};

}  // namespace Ov
