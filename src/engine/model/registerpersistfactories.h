#pragma once

namespace Ov {

/// Makes the classes known whose objects archives store by name. Must come before the first archive with such
/// objects is opened; calling it again does nothing.
void registerPersistFactories();

}  // namespace Ov
