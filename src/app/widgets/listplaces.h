#pragma once

namespace Ov {

/// In the whole program, for lists that open below their boxes. The toolkit looks for their places on the
/// screen, but there no window knows where it stands: on the right one of two monitors no list would be seen.
void findListPlacesUnderWayland();

}  // namespace Ov
