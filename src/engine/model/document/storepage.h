#pragma once

class OvDoc;
class OvPage;

namespace Ov {

/// A cover that is edited in halves. Photos round its spine belong to the other half, and lie below those of
/// the half that has been laid out.
OvPage joinHalves(const OvPage& half, const OvPage& otherHalf);

/// Puts an edited page into the document. Of a cover that is edited in halves the other half stays.
void storePage(OvDoc& document, const OvPage& page, int index);

}  // namespace Ov
