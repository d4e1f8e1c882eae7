/*
 * Hands each question to the one presenter kept in a function's static variable; setting an empty
 * presenter brings back the answer Yes.
 */
#include "engine/model/question.h"

namespace Ov {
namespace {

QuestionPresenter& questionPresenter() {
    static QuestionPresenter presenter;
    return presenter;
}

}  // namespace

bool askUser(const wxString& text, const wxString& caption) {
    return !questionPresenter() || questionPresenter()(text, caption);
}

void setQuestionPresenter(QuestionPresenter presenter) {
    questionPresenter() = std::move(presenter);
}

}  // namespace Ov
