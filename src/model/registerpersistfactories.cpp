#include "model/registerpersistfactories.h"

#include "persist/factory.h"

namespace Ov {

void registerPersistFactories() {
    // One line for each class, with the type by which its objects are held:
    // persist::registerFactory<OvPicture, OvPageObject>("class OvPicture");
}

}  // namespace Ov
