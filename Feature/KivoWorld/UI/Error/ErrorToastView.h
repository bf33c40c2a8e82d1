/*
 * Offers a toast that is filled and shown in one call and stays up until Hide: it has no timer of
 * its own, so the caller decides how long it stands.
 */
#pragma once
#include "Dialogue/IDialogueLineLookup.h"
#include "Scene/Component.h"

class Element;
class ImageElement;
class LabelElement;
class Texture;

// A character's portrait with a short apology. Taps pass through it.
class ErrorToastView final : public Component {
public:
    void Show(std::shared_ptr<const Texture> avatar, const LocalizedDialogueLine& labelText,
              const LocalizedDialogueLine& toastText);
    void Hide();

protected:
    void OnCreated() override;

private:
    std::shared_ptr<Element> _root;
    std::shared_ptr<LabelElement> _labelText, _toastText;
    std::shared_ptr<ImageElement> _characterImage;
};
