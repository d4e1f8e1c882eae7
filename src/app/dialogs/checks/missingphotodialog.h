#pragma once

#include <map>

#include "app/dialogs/dialog.h"
#include "engine/media/imagereference.h"

class wxCheckBox;

namespace Ov {

/// Asks what is to become of one photo whose file is gone. Ends with the id of its button; with wxID_CANCEL
/// the photo stays as it is.
class MissingPhotoDialog : public Dialog {
public:
    enum Answer { locate = 20000, usePlaceholder = 20001, remove = 20002, closeProject = 20003 };

    MissingPhotoDialog(wxWindow* parent, const ImageReference& photo, bool withClose);

    /// After `locate`, the file that the user has chosen.
    const ImageReference& getReference() const { return m_reference; }
    /// Whether the box beside this answer is ticked, which gives it for the other photos too.
    bool isForAll(int answer) const;

private:
    void onLocate();

    ImageReference m_reference;
    std::map<int, wxCheckBox*> m_forAll;
};

}  // namespace Ov
