#pragma once

#include "engine/script/scriptengine.h"
#include "engine/values/exportsize.h"

class OvDoc;
namespace Ov::DocType {
class Base;
}

namespace Ov::StartTab {

/// The product that a "create-doc" element describes. Declares "pageFormat"; throws for what the element or
/// the variables lack or say wrongly.
std::unique_ptr<DocType::Base> docTypeFromElement(Script::Engine& engine, const XmlNode& element);

/// A new project as the start script asks for it.
class Product {
public:
    /// What a filling asks of the user. The texts come translated.
    class Questions {
    public:
        virtual ~Questions() = default;
        /// OK or Cancel; true for OK.
        virtual bool proceed(const wxString& text) = 0;
        virtual void refuse(const wxString& text, const wxString& title) = 0;
    };

    /// The empty project; the current one is left alone.
    static std::unique_ptr<OvDoc> create(Script::Engine& engine, const XmlNode& element);
    /// A choice of the Size menu, 100 to 103.
    static ExportSize exportSize(const XmlNode& element);

    /// Gives the current project the style "stylePath" and the photos of "photoFolderList", with `fillPages`
    /// one on each page, and marks what is to be laid out. "switchTabIsTurnedOn" then tells whether it did;
    /// if not, the project is as it was. False when the user cancelled the question about too many photos.
    static bool autoFill(Script::Engine& engine, bool fillPages, Questions& questions);
};

}  // namespace Ov::StartTab
