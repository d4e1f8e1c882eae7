// The texts of a cover all around. Its halves touch where they are designed; on paper the spine lies between.
#pragma once

class OvDoc;
class OvPageObject;

namespace Ov::Export {

/// Whether the object has a text that is printed where the object stands: not so the spine's.
bool hasPrintedText(const OvPageObject& object);
/// Where most of its words stand. Whatever reaches over the fold would otherwise be printed across the spine.
bool isTextOnFront(const OvPageObject& object, const OvDoc& document);

}  // namespace Ov::Export
