#pragma once

class PageFormat;
namespace Ov {
class XmlNode;
}

namespace Ov::DocType {

/// The shape and size that an element of the start script names for its product; what it names wrongly is 0.
PageFormat readPageFormat(const XmlNode& element);

}  // namespace Ov::DocType
