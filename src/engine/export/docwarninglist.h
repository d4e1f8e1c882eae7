#pragma once

#include <wx/string.h>

#include <vector>

class OvDoc;

namespace Ov {

/// Bits, so that a mask can name several.
struct DocWarningCategory {
    enum : int {
        Edge = 1,
        BlankPage = 2,
        CoverNotDesigned = 4,
        TooFewPages = 8,
        PageCountMultiple = 16,
        Quality = 32,
        MissingImage = 64,
        EmptyPlaceholder = 128,
        WhiteCover = 256,
        MissingFont = 512,
        SpineText = 1024,
        TooManyPages = 2048,
        All = -1,
        /// Those about the cover and the whole book, which share one list.
        General = ~(Edge | BlankPage | Quality | MissingImage | EmptyPlaceholder),
    };
};

struct DocWarning {
    static constexpr int wholeBook = -2;                                                // in place of a page
    enum : int { wholePage = -1, cover = -100, coverColour = -101, spineText = -102 };  // of an object

    int category;
    int page;
    int object;
    wxString text;
};

/// What may print badly in a document, as it was when the list was made. On the document's thread.
class DocWarningList {
public:
    explicit DocWarningList(const OvDoc& document);

    /// Looks again for what is to be said of that alone.
    void updateSpineText(const OvDoc& document);
    /// In the order in which they were found.
    std::vector<DocWarning> get(int mask) const;
    int count(int mask) const { return int(get(mask).size()); }
    bool isEmpty(int mask) const { return count(mask) == 0; }
    /// Why no export can make this product, or nothing.
    static wxString describeExcessPages(const OvDoc& document);
    /// For the lab: "warning.txt" of a Master File.
    wxString reportText() const;

private:
    template <class... Arguments>
    void add(int category, int page, int object, const char* text, const Arguments&... arguments);
    void collectCover(const OvDoc& document);
    void collectSpineText(const OvDoc& document);
    void collectPage(const OvDoc& document, int page);
    void collectObject(const OvDoc& document, int page, int index);
    void collectPageCount(const OvDoc& document);

    std::vector<DocWarning> m_warnings;
};

}  // namespace Ov
