#pragma once

namespace Ov::DocType {

/// Lets projects name the classes of all products.
void registerProducts();

}  // namespace Ov::DocType
