#pragma once

#include <vector>

#include "app/dialogs/dialog.h"
#include "app/dialogs/text/textsample.h"

class FontRewriteRules;
class wxListBox;
class wxTextCtrl;

namespace Ov {

/// The names of a face and its style, written in them.
class FontDialogSampleText : public TextSample {
public:
    FontDialogSampleText(wxWindow* parent, const TextStyleDef& style, const wxString& faceText,
                         const wxString& styleText);
    void setSample(const TextStyleDef& style, const wxString& faceText, const wxString& styleText);
};

/// Face, weight, size, underline and colour of one text style. Modal.
class FontDialog : public Dialog {
public:
    enum { faceListId = 20000, styleListId, sizeListId, sizeFieldId, colourId, underlineId, sampleId };

    FontDialog(wxWindow* parent, const TextStyleDef& style);

    /// The opening style with what the user chose. Its colour is picked only if that was done here.
    TextStyleDef getStyle() const;

    // ---- What the lists offer: fontlists.cpp

    struct FaceEntry {
        wxString faceName;
        wxString displayName;
    };
    struct StyleEntry {
        wxString displayText;
        wxString weightName;
        bool italic = false;

        static StyleEntry fromWeight(const wxString& weightName, bool italic);
        /// The inverse; the display text stays empty.
        static StyleEntry parse(const wxString& text);
        bool operator==(const StyleEntry& other) const {
            return weightName == other.weightName && italic == other.italic;
        }
    };
    using Faces = std::vector<FaceEntry>;
    using Styles = std::vector<StyleEntry>;

    /// Sorted, and without those that the user doesn't want to see.
    static Faces listFaces();
    /// Takes out those that the partner doesn't offer.
    static void removeExcluded(Faces& faces, const FontRewriteRules& rules);
    static Styles listStyles(const FaceEntry& face);
    /// By what the list shows; -1 when there is none.
    static int findFace(const Faces& faces, const wxString& text);
    static int findStyle(const Styles& styles, const wxString& text);
    static bool faceLess(const FaceEntry& first, const FaceEntry& second);

private:
    wxSizer* makeLists();
    wxSizer* makeEffects();
    void selectInitial();
    void fillStyleList(int face);
    void updateSample();

    void OnFaceSelected(wxCommandEvent& event);
    void OnStyleSelected(wxCommandEvent& event);
    void OnSizeChosen(wxCommandEvent& event);
    void OnSizeTyped(wxCommandEvent& event);

    const TextStyleDef m_openingStyle;
    wxString m_face;
    StyleEntry m_chosenStyle;
    int m_size;
    bool m_underline;
    OvColour m_colour;
    bool m_hasPickedColour;
    Faces m_faces;
    Styles m_styles;

    wxListBox* m_faceList = nullptr;
    wxListBox* m_styleList = nullptr;
    wxListBox* m_sizeList = nullptr;
    wxTextCtrl* m_sizeField = nullptr;
    FontDialogSampleText* m_sample = nullptr;
};

}  // namespace Ov
