#pragma once

#include <wx/string.h>

#include <vector>

#include "engine/model/page/pagelist.h"
#include "engine/values/pageformat.h"

class OvDoc;

namespace Ov {

/// What the pages of a book looked like in other sizes and products. To scale them back wouldn't give that
/// again: on a smaller page, say, photos have made room for their captions.
class FormerPages {
public:
    /// Once everything has the new measures: puts pages back that have been there before and haven't changed
    /// since, and remembers all of `before`.
    void follow(const OvDoc& before, OvDoc& document);

private:
    /// One change of measures.
    struct Change {
        wxString product;  // and its format, before the change
        PageFormat format;
        PageList before;
        PageList after;
    };

    /// Null when there is none.
    const OvPage* find(const OvDoc& before, const OvDoc& document, int index) const;

    std::vector<Change> m_changes;
};

}  // namespace Ov
