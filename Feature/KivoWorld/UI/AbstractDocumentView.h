#pragma once
#include "Elements/Document.h"
#include "Scene/SceneObject.h"
#include "UI/VisualElementExtensions.h"

// Base of views that stand beside a document. They look their elements up at the start, or when they are used before that.
class AbstractDocumentView : public Component {
protected:
    // Called once.
    virtual void Bind(Element& root) = 0;

    void OnStarted() override { EnsureBound(); }
    bool IsBound() const { return _root != nullptr; }
    void EnsureBound() {
        if (_root) return;
        auto* document = Object().Find<Document>();
        if (!document) throw MissingReference(Object().Name + ": a view needs a document beside it");
        Bind(document->Root());
        _root = document->Root().shared_from_this();
    }
    Element& Root() {
        EnsureBound();
        return *_root;
    }

private:
    std::shared_ptr<Element> _root;
};
