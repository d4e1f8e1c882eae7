/*
 * Shares one product database across the program and looks up records in it by product type, page
 * format and size. The first call of instance loads the document; install and reset replace or
 * drop the database and raise the generation, by which a load that was overtaken is recognized.
 * One mutex guards the shared pointer, another the records kept inside a database.
 */
#include "engine/model/product/productdatabase.h"

#include <atomic>

#include "engine/core/xmldocument.h"
#include "engine/media/store.h"
#include "engine/model/product/exception.h"
#include "engine/model/product/record.h"
#include "engine/model/product/xmlreading.h"
#include "engine/settings/appsettings.h"
#include "engine/values/pageformat.h"

using namespace Ov::Model::Product;

namespace {

std::mutex instanceMutex;
std::shared_ptr<ProductDatabase> theInstance;
// Atomic because instance and generation read it without the lock.
std::atomic<uint32_t> theGeneration = 0;

}  // namespace

std::shared_ptr<ProductDatabase> ProductDatabase::instance() {
    static std::once_flag listening;
    std::call_once(listening, [] {
        Ov::AppSettings::getInstance().onSoftwareCodeSwitch(Ov::AppSettings::SwitchStage::products,
                                                            [](const wxString&) { reset(); });
    });
    // Must be read before loading. If it is 4 here and a reset makes it 5 meanwhile, the caller
    // still gets the database just read, but it isn't kept for later calls.
    const uint32_t generation = theGeneration;
    {
        std::lock_guard lock(instanceMutex);
        if (theInstance) return theInstance;
    }
    // Without the lock, for the store may ask others that in turn wait for us.
    const auto item = Ov::Media::Store::instance().getXmlItem("pkg://ProductDb/product-db.xml");
    const auto document = item ? item->getDocument() : nullptr;
    if (!document) throw Exception("can't read product db");
    auto database = std::make_shared<ProductDatabase>(document);

    std::lock_guard lock(instanceMutex);
    // Another thread may have been quicker; using its database lets both share the same kept
    // records.
    if (theInstance) return theInstance;
    if (generation == theGeneration) theInstance = database;
    return database;
}

void ProductDatabase::install(std::shared_ptr<const Ov::XmlDocument> document) {
    std::lock_guard lock(instanceMutex);
    theInstance = std::make_shared<ProductDatabase>(std::move(document));
    ++theGeneration;
}

void ProductDatabase::reset() {
    std::lock_guard lock(instanceMutex);
    theInstance = nullptr;
    ++theGeneration;
}

uint32_t ProductDatabase::generation() {
    return theGeneration;
}

ProductDatabase::ProductDatabase(std::shared_ptr<const Ov::XmlDocument> document)
    : m_document(std::move(document)) {}

ProductDatabase::RecordPointer ProductDatabase::findRecord(const wxString& typeName,
                                                           const PageFormat& format) {
    // Held while reading too, so two threads asking for the same record don't both build it.
    std::lock_guard lock(m_mutex);
    auto& record = m_records[{typeName, format.getCode(), format.getSizeName()}];
    // A failed read leaves a null entry behind, and the next request tries again.
    if (!record) record = readRecord(typeName, format);
    return record;
}

ProductDatabase::RecordPointer ProductDatabase::readRecord(const wxString& typeName,
                                                           const PageFormat& format) const {
    const auto docTypes = requiredChild(*m_document->root(), "docTypes");
    const auto docType = docTypes->findByAttribute("docType", "id", typeName);
    const wxString model = docType->getAttributeOrDefault("like", "");
    // A product that is "like" another takes its page formats and sizes from that model.
    const auto sized = model.empty() ? docType : docTypes->findByAttribute("docType", "id", model);

    const auto pageFormats = requiredChild(*sized, "pageFormats");
    const auto pageFormat = pageFormats->findByAttribute("pageFormat", "id", format.getCode());
    const auto pageSizes = requiredChild(*pageFormat, "pageSizes");
    const auto pageSize = pageSizes->findByAttribute("pageSize", "id", format.getSizeName());
    // With a model, the product's own element goes along so that its sections come first. Without
    // one, the page size already lies within the product's element.
    return std::make_shared<const Record>(Record::read(*pageSize, model.empty() ? nullptr : docType.get()));
}
