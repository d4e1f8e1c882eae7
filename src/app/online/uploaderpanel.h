#pragma once

#include "app/online/titledpage.h"

namespace Ov {

class UploaderDisplayItem;

/// The Uploader page: the upload between two texts that explain it.
class UploaderPanel : public TitledPage {
public:
    explicit UploaderPanel(wxWindow* parent);

    UploaderDisplayItem& getEntry() const { return *m_entry; }

private:
    UploaderDisplayItem* m_entry;
};

}  // namespace Ov
