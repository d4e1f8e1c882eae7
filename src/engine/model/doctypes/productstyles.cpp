// A style sheet starts with the text styles of its product.
#include "engine/model/doctypes/base.h"
#include "engine/text/stylesheet.h"

StyleSheet::StyleSheet(const Ov::DocType::Base& docType) : StyleSheet(docType.getOwnTextStyles()) {}
