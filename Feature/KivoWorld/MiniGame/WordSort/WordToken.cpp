/*
 * Prepares a pooled token for its next word, and reports when it has settled after being let go.
 * OnGetFromPool has to run before Setup, which writes to the label found there.
 */
#include "MiniGame/WordSort/WordToken.h"

#include "Elements/TextElement.h"
#include "UI/TextCharacters.h"
#include "UI/VisualElementExtensions.h"

namespace {

constexpr float BaseFontSize = 32, MinFontSize = 14;
constexpr int FitCharacterCount = 5;
constexpr float SettleDelaySeconds = 0.25f;

}  // namespace

float WordToken::FontSizeForWord(const std::string& word) {
    const int length = std::max(CountUtf16Units(word), FitCharacterCount);
    // Up to 5 units keep size 32. 8 units give 32 * 5 / 8 = 20, and from 12 on the minimum of 14
    // holds.
    return std::max(BaseFontSize * FitCharacterCount / float(length), MinFontSize);
}

void WordToken::OnGetFromPool() {
    _label = MandatoryQ<TextElement>(_labelDocument->Root(), "word-label");
    _isHeld = false;
}

void WordToken::Setup(std::string word, bool isCorrect) {
    _word = std::move(word);
    _isCorrect = isCorrect;
    _label->SetText(_word);
    _label->Set<&Style::FontSize>(FontSizeForWord(_word));
    // Clears the tint of an earlier grade.
    _renderer->SetBlock({});
    // The token may have gone back to the pool while held, with its collider off and its body
    // kinematic.
    _collider->SetEnabled(true);
    _rigidbody->SetKinematic(false);
    _rigidbody->LinearVelocity = _rigidbody->AngularVelocity = Vector3(0);
}

void WordToken::SetHeld(bool held) {
    _isHeld = held;
    _collider->SetEnabled(!held);
    _rigidbody->SetKinematic(held);
    if (held) CancelSettle();
}

void WordToken::BeginWaitToSettle() {
    _settling.Restart();
    WaitToSettle(_settling).Forget();
}

// Settling is a matter of time alone: a quarter of a second after the release.
Task<> WordToken::WaitToSettle(CancelToken token) {
    co_await Delay(SettleDelaySeconds, token);
    if (!_isHeld) Settled.Raise();
}

void WordToken::ApplyGradeVisual(bool correct) {
    PropertyBlock tint;
    tint.SetColor("_BaseColor", (correct ? _correctColor : _incorrectColor)->Color());
    _renderer->SetBlock(tint);
}
