#pragma once
#include "Display/Renderer.h"
#include "Elements/Document.h"
#include "Messaging/Event.h"
#include "Physics/Collider.h"
#include "Physics/RigidBody.h"
#include "Pooling/IPoolable.h"
#include "Tasks/Task.h"
#include "Theme/KivoColor.h"

class TextElement;

// A block with a word on it, which falls, can be held, and says when it has come to rest after that.
class WordToken final : public Component, public IPoolable {
public:
    static float FontSizeForWord(const std::string& word);

    void Setup(std::string word, bool isCorrect);
    const std::string& Word() const { return _word; }
    bool IsCorrect() const { return _isCorrect; }

    bool IsHeld() const { return _isHeld; }
    void SetHeld(bool held);  // a held word passes over the others
    void BeginWaitToSettle();
    void CancelSettle() { _settling.End(); }
    Event<> Settled;

    void ApplyGradeVisual(bool correct);
    Bounds BlockBounds() const { return _renderer->WorldBounds(); }

    void OnGetFromPool() override;
    void OnReturnToPool() override { CancelSettle(); }

private:
    Task<> WaitToSettle(CancelToken token);

    Asset<KivoColor> _correctColor, _incorrectColor;
    Ref<RigidBody> _rigidbody;
    // Is so high that words push each other aside instead of coming to lie on one another. Touches find the block's own.
    Ref<Collider> _collider;
    Ref<Renderer> _renderer;
    Ref<Document> _labelDocument;

    std::shared_ptr<TextElement> _label;
    std::string _word;
    bool _isCorrect = false, _isHeld = false;
    Lifetime _settling{*this};

    using Self = WordToken;

public:
    using Serialised = Members<Self, &Self::_correctColor, &Self::_incorrectColor, &Self::_rigidbody, &Self::_collider,
                               &Self::_renderer, &Self::_labelDocument>;
};
