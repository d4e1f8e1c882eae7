#pragma once

#include <climits>
#include <functional>

#include "engine/templates/store.h"
#include "engine/text/stylesheet.h"
#include "engine/values/frametype.h"

/// A style for a whole book: a project whose pages are templates. Immutable, so any thread may read it.
class QuickBook {
public:
    /// Read once; null, and a line in the log, when its file is damaged.
    static std::shared_ptr<const QuickBook> of(const Ov::Media::StreamQuickBookItem& item);
    /// Reads no file.
    static bool isForDocType(const Ov::Media::StreamQuickBookItem& item, const Ov::DocType::Base& product);

    QuickBook(const Ov::Media::StreamQuickBookItem& item, std::shared_ptr<const OvDoc> project);

    /// The inner pages, each as it would stand on the right.
    const Ov::Template::Docs& getTemplates() const { return m_templates; }
    int getPageCount() const { return static_cast<int>(m_templates.size()); }
    /// What a book in this style has at the least: as many pages as the style, but none that stays blank for
    /// want of photos unless the product needs it.
    int getPageCountFor(const Ov::DocType::Base& product, int photos) const;
    int getMaxPhotosPerPage() const;
    /// When its pages are taken in turn, again and again; 0 without any photo place.
    int countPagesForPhotos(int photos) const;
    /// How many places each page has that `autoFill` makes for so many photos, behind those of the cover.
    std::vector<int> planPages(const Ov::DocType::Base& product, int photos) const;
    /// A product with templates of its own takes only the cover, the paper, the frames and the text styles.
    bool lendsOnlyItsLook(const Ov::DocType::Base& product) const;
    /// Whether `autoFill` leaves the inner pages to a layout run.
    bool leavesPagesToLayout(const Ov::DocType::Base& product) const {
        return enableBestTemplateFit || lendsOnlyItsLook(product);
    }
    /// That of page 1; may be null.
    const OvPageObject* getBackground() const;
    /// The first frame on its pages; without one the default frame type.
    Ov::FrameType getFrameType() const;
    /// How its books are written.
    const StyleSheet& getStyleSheet() const;

    /// Shows this translated text with OK and Cancel; true for OK.
    using Question = std::function<bool(const wxString& text)>;
    /// Gives the current document this style and fills it with the photos of the folders; window thread.
    /// False, and nothing has changed, when there are too many and the user cancels. With a folder it may
    /// leave the inner pages, and that question, to the caller: see leavesPagesToLayout. The cover shows one
    /// of the first photos, as many as the caller has room for.
    bool autoFill(const std::vector<wxString>& folders, const Question& proceed, int room = INT_MAX) const;

    const wxString reference;
    const wxString packageTitle;  ///< the package's display name, else its name
    const bool enableBestTemplateFit;
    const bool skipAutoFill;

private:
    const wxString m_docTypeName;
    const std::shared_ptr<const OvDoc> m_project;
    const Ov::Template::Docs m_templates;
};
