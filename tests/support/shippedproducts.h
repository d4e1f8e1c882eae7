#pragma once

#include <wx/ffile.h>

#include <memory>

#include "engine/core/xmldocument.h"
#include "engine/model/product/productdatabase.h"

/// Our own product database as it stands in the sources, so that it needs no installed package.
inline std::shared_ptr<const Ov::XmlDocument> shippedProducts(int lastPage = 99999) {
    wxString text;
    wxFFile(ORVELA_CONTENT "/packages/ProductDb/product-db.xml").ReadAll(&text, wxConvUTF8);
    text.Replace("end=\"99999\"", wxString::Format("end=\"%d\"", lastPage));
    auto document = std::make_shared<Ov::XmlDocument>();
    document->parse(text);
    return document;
}
