#pragma once

#include <wx/string.h>

#include <cstdint>
#include <map>
#include <memory>
#include <mutex>
#include <tuple>

class PageFormat;

namespace Ov {
class XmlDocument;
class XmlNode;
}  // namespace Ov
namespace Ov::Model::Product {
class Record;
}

/// What the installed packages say of the products. Any thread may ask; whoever holds the database or a
/// record keeps it across `reset`.
class ProductDatabase {
public:
    /// Reads the document on the first call; throws when there is none, and tries again the next time.
    static std::shared_ptr<ProductDatabase> instance();
    /// Puts a document in place of the installed one until the next reset, for tests and tools.
    static void install(std::shared_ptr<const Ov::XmlDocument> document);
    /// Another partner's packages are in use: the next call reads afresh.
    static void reset();
    /// Changes whenever an answer kept from before may be out of date.
    static uint32_t generation();

    explicit ProductDatabase(std::shared_ptr<const Ov::XmlDocument> document);

    using RecordPointer = std::shared_ptr<const Ov::Model::Product::Record>;
    RecordPointer findRecord(const wxString& typeName, const PageFormat& format);

private:
    RecordPointer readRecord(const wxString& typeName, const PageFormat& format) const;

    const std::shared_ptr<const Ov::XmlDocument> m_document;
    std::mutex m_mutex;
    std::map<std::tuple<wxString, wxString, wxString>, RecordPointer> m_records;
};
