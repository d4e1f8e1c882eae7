#pragma once

#include <wx/string.h>

#include <functional>

namespace Ov {

/// Asks the user Yes or No; both texts come translated. Until someone presents questions, as in tools and
/// tests, the answer is Yes. Window thread only.
bool askUser(const wxString& text, const wxString& caption);

using QuestionPresenter = std::function<bool(const wxString& text, const wxString& caption)>;
void setQuestionPresenter(QuestionPresenter presenter);

}  // namespace Ov
