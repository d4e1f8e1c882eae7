/*
 * Builds a package from a zip archive: load() opens it, reads "meta.xml", fills in the package's
 * own fields and then has ItemReader make one item for each element under "items". The items copy
 * the package's name, title and product type and share its archive, so those fields must be set
 * first. A fault in the package itself ends the loading with an exception, while a fault in one
 * item costs that item and is noted in the package's faults.
 */
#include "engine/media/package.h"

#include <wx/log.h>

#include <algorithm>

#include "engine/core/textexception.h"
#include "engine/core/textlists.h"
#include "engine/core/xmldocument.h"
#include "engine/media/embellishmentpackitem.h"
#include "engine/media/layoutitems.h"
#include "engine/media/streamitems.h"
#include "engine/values/pageformat.h"
#include "engine/values/rects.h"
#include "engine/values/xmlvalues.h"

namespace Ov::Media {

namespace {

using ItemPointer = std::shared_ptr<const Item>;

/// Reads the "items" element of a package's description.
class ItemReader {
public:
    explicit ItemReader(Package& package) : m_package(package) {}

    void readAll(const XmlNode& items) {
        for (auto node = items.firstChild(); node; node = node->nextSibling()) {
            if (node->type() != XmlNode::element) continue;
            // The try stands inside the loop so that the items after a faulty one are still read.
            try {
                m_package.items.push_back(read(*node));
            } catch (const BasicException& error) {
                wxLogError("%s: an item is left out: %s", m_package.name, error.message());
                m_package.faults.push_back(error.message());
            }
        }
    }

private:
    // The element's name picks the item's class and kind. An unknown name throws, which readAll()
    // turns into a fault of the package.
    ItemPointer read(const XmlNode& node) const {
        const wxString type = node.getName();
        if (type == "image") return makeImage<StreamImageItem>(Kind::embellishment, node);
        if (type == "background") return makeImage<StreamImageItem>(Kind::background, node);
        if (type == "graphic") return makeImage<StreamGraphicItem>(Kind::graphic, node);
        if (type == "frame") return makeFrame(node);
        if (type == "xml") return std::make_shared<StreamXmlItem>(readInfo(node), m_package.file);
        if (type == "pack") return makePack(node);
        if (type == "template") return makeTemplate(node);
        if (type == "quickBook") return makeQuickBook(node);
        if (type == "theme") return makeTheme(node);
        throw XmlException(node, "there are no items of the kind \"" + type + "\"");
    }

    /// A bare path means an item of this package.
    wxString referenceTo(const wxString& path) const {
        return path.StartsWith("pkg://") ? path : "pkg://" + m_package.name + "/" + path;
    }

    ItemInfo readInfo(const XmlNode& node) const {
        const wxString path = node.getAttribute("path");
        // Both slashes separate parts because ImageReference turns "\" into "/" later. Whole parts
        // are compared: "art/../a.png" is refused, "art/a..png" is accepted.
        const auto parts = splitText(path, "/\\");
        if (path.empty() || path.StartsWith("/") || std::count(parts.begin(), parts.end(), ".."))
            throw XmlException(node, "\"" + path + "\" is no path inside a package");
        ItemInfo info;
        info.reference = ImageReference("pkg://" + m_package.name + "/" + path);
        // An item without a name of its own takes the package's title, and so shares a group with
        // the others that have none.
        info.name = node.getAttributeOrDefault("name", m_package.displayName);
        info.packageTitle = m_package.displayName;
        info.category = node.getAttributeOrDefault("category", "");
        info.orientationMask = readOrientations(node.getAttributeOrDefault("pageFormats", "LS,PT,SQ"));
        // An absent or empty order leaves the 0 that ItemInfo starts with.
        if (!node.getAttributeOrDefault("sortOrder", "").empty())
            info.sortOrder = node.getIntAttribute("sortOrder");
        info.productType = m_package.productType;
        return info;
    }

    // Joins the bits of all codes. A code that convert() refuses is noted as a fault and skipped,
    // so the item stays with its other orientations; if none is left the mask is 0 and
    // hasOrientation() is false for each of them. The faults can be added from a const method
    // because the package is held by reference.
    int readOrientations(const wxString& codes) const {
        int mask = 0;
        for (const wxString& code : splitText(codes, ",")) {
            try {
                mask |= PageFormat::getOrientationMask(PageFormat::convert(code.Strip(wxString::both)));
            } catch (const TextException& error) {
                wxLogWarning("%s: %s", m_package.name, error.message());
                m_package.faults.push_back(error.message());
            }
        }
        return mask;
    }

    template <typename Type>
    ItemPointer makeImage(Kind kind, const XmlNode& node) const {
        const bool effects = node.getBoolAttributeOrDefault("canApplyImageEffects", true);
        // The item shares ownership of the archive, so it can still be read when the package
        // object is gone.
        return std::make_shared<Type>(kind, readInfo(node), m_package.file, effects);
    }

    ItemPointer makeFrame(const XmlNode& node) const {
        const OvRect inner = getRectAttribute(node, "innerRect");
        const OvRect outer = getRectAttribute(node, "outerRect");
        // Photos are scaled by these sizes.
        if (std::min({inner.w, inner.h, outer.w, outer.h}) < 1)
            throw XmlException(node, "a frame needs a window and a size");
        const bool hasMiddle = !node.getAttributeOrDefault("middleRect", "").empty();
        FrameMiddle middle;
        if (hasMiddle) middle.rect = getRectAttribute(node, "middleRect");
        // The union equals the window only if the middle doesn't stick out. In a window at x 10
        // with width 100, a middle at x 40 with width 20 fits; one at x 100 would end at 120,
        // beyond 110, and is refused.
        if (hasMiddle && !(hasArea(middle.rect) && unite(inner, middle.rect) == inner))
            throw XmlException(node, "the middle of a frame lies in its window");
        if (!node.getAttributeOrDefault("pattern", "").empty())
            middle.pattern = node.getIntAttribute("pattern");
        return std::make_shared<StreamFrameItem>(
            readInfo(node), inner, outer, middle, node.getBoolAttributeOrDefault("under", false),
            node.getBoolAttributeOrDefault("kritter", false), m_package.file);
    }

    ItemPointer makePack(const XmlNode& node) const {
        std::vector<wxString> references;
        for (auto item = node.firstChildElement("item"); item; item = item->nextSiblingElement("item"))
            references.push_back(referenceTo(item->getAttribute("path")));
        return std::make_shared<EmbellishmentPackItem>(readInfo(node), std::move(references));
    }

    // Returns the exact type, not ItemPointer, because a theme's list takes templates only. The
    // flags are set before the item is handed out as const.
    std::shared_ptr<const StreamTemplateItem> makeTemplate(const XmlNode& node) const {
        const auto item = std::make_shared<StreamTemplateItem>(readInfo(node), m_package.file,
                                                               node.getAttributeOrDefault("docType", ""));
        item->useForAuto = node.getBoolAttributeOrDefault("useForAuto", true);
        item->quickPage = node.getBoolAttributeOrDefault("quickPage", false);
        return item;
    }

    ItemPointer makeQuickBook(const XmlNode& node) const {
        const auto item = std::make_shared<StreamQuickBookItem>(readInfo(node), m_package.file,
                                                                node.getAttribute("docType"));
        // The label falls back to the item's name, which itself falls back to the package's title.
        item->label = node.getAttributeOrDefault("label", item->info().name);
        item->labelStyle = node.getAttributeOrDefault("labelStyle", "");
        if (const wxString preview = node.getAttributeOrDefault("preview", ""); !preview.empty())
            item->previewImage = referenceTo(preview);
        item->enableBestTemplateFit = node.getBoolAttributeOrDefault("enableBestTemplateFit", false);
        item->skipAutoFill = node.getBoolAttributeOrDefault("skipAutoFill", false);
        return item;
    }

    ItemPointer makeTheme(const XmlNode& node) const {
        // A theme has no path of its own, so its reference always ends in "/theme". Two themes in
        // one package would have the same one.
        ItemInfo info(ImageReference(referenceTo("theme")));
        info.name = info.packageTitle = m_package.displayName;
        info.productType = m_package.productType;
        const auto theme = std::make_shared<StreamThemeItem>(info);
        theme->autoMirrorEvenPages = node.getBoolAttributeOrDefault("autoMirrorEvenPages", false);
        for (auto child = node.firstChildElement("background"); child;
             child = child->nextSiblingElement("background")) {
            // This points into the vector and holds only until the next emplace_back(), so the
            // entry is completed within the same pass.
            ItemInfo& background =
                theme->backgrounds.emplace_back(ImageReference(referenceTo(child->getAttribute("path"))));
            background.orientationMask =
                readOrientations(child->getAttributeOrDefault("pageFormats", "LS,PT,SQ"));
        }
        // An exception from one template leaves out the whole theme, since nothing catches it
        // before readAll().
        for (auto child = node.firstChildElement("template"); child;
             child = child->nextSiblingElement("template"))
            theme->templates.push_back(makeTemplate(*child));
        return theme;
    }

    Package& m_package;
};

/// A plain name that isn't the program's own: the branding archives and the user's templates have one, too.
bool isPackageName(const wxString& name) {
    // Saved templates have references under "UserTemplates"; a package of that name would mix its
    // items with them.
    for (const char* other : {"", ".", "..", "res", "UserTemplates"}) {
        if (name == other) return false;
    }
    return name.find_first_of("/\\") == wxString::npos;
}

wxString textOf(const XmlNode& parent, const char* name) {
    const auto child = parent.firstChildElement(name);
    // A missing element and an empty one both give empty text. For the name load() refuses that;
    // the other fields just stay empty.
    return child && child->firstChild() ? child->getText() : wxString();
}

}  // namespace

std::shared_ptr<const Package> Package::load(const wxString& path) {
    const auto package = std::make_shared<Package>();
    package->file = std::make_shared<PackageFile>(path);
    if (!package->file->isOpen()) throw TextException("the file is no zip archive, or it is cut off");
    const auto description = package->file->readEntry("meta.xml");
    if (!description) throw TextException("\"meta.xml\" is missing, damaged or wrongly signed");
    XmlDocument document;
    // The size is passed along because the bytes of the entry don't end in a zero.
    document.parse(
        wxString::FromUTF8(reinterpret_cast<const char*>(description->data()), description->size()));
    const XmlNode& root = *document.root();
    package->name = textOf(root, "name");
    if (!isPackageName(package->name))
        throw XmlException("\"" + package->name + "\" is no name for a package");
    const auto version = root.firstChildElement("version");
    if (!version) throw XmlException("the version is missing");
    package->version = version->getInt();
    package->displayName = textOf(root, "displayName");
    package->productType = textOf(root, "productType");
    package->copyright = textOf(root, "copyright");
    package->releaseDate = textOf(root, "releaseDate");
    // A package without this element loads, with no items.
    if (const auto items = root.firstChildElement("items")) {
        ItemReader(*package).readAll(*items);
    }
    return package;
}

}  // namespace Ov::Media
