// The texts of a cover all around. Its halves touch where they are designed; on paper the spine lies between.
#pragma once

class OvDoc;
class OvPageObject;

namespace Ov::Export {

/// Whether the object has a text that is printed where the object stands: not so the spine's.
bool hasPrintedText(const OvPageObject& object);
/// By where the lines of its text begin, have their middle or end, as they are aligned.
bool isTextOnFront(const OvPageObject& object, const OvDoc& document);

}  // namespace Ov::Export
