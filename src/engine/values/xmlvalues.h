// Points and rectangles in the attributes of an XML node. What is missing or malformed throws XmlException.
#pragma once

#include "engine/core/xmlnode.h"
#include "engine/values/ovrect.h"
#include "engine/values/point.h"

namespace Ov {

Point getPointAttribute(const XmlNode& node, const wxString& name);
OvRect getRectAttribute(const XmlNode& node, const wxString& name);

}  // namespace Ov
