/*
 * Prepares documents for the world's interface: the element types first, then the style sheets,
 * then the theme. It has to run before a document that uses one of these elements is built.
 */
#include "UI/KivoWorldInterface.h"

#include "Assets/Assets.h"
#include "Elements/Documents.h"
#include "Elements/StyleSheet.h"
#include "Theme/KivoTheme.h"
#include "UI/Bulletin/BulletinNotice.h"
#include "UI/Components/AnimatedTitle.h"
#include "UI/Components/JuicyButton.h"
#include "UI/Components/MenuTopBar.h"
#include "UI/Components/PaginationControls.h"
#include "UI/Components/PointingCard.h"
#include "UI/Dialogue/DialogueOptionView.h"
#include "UI/Dialogue/HintPopup.h"
#include "UI/Dialogue/HintableText.h"
#include "UI/Flashcards/FlashcardWorldCardElement.h"
#include "UI/LevelUp/WorldLevelUnlockElement.h"

void AddKivoWorldInterface(Documents& documents, Assets& assets) {
    auto& types = documents.Types();
    types.Add<AnimatedTitle>();
    types.Add<BulletinNotice>();
    types.Add<DialogueOptionView>();
    types.Add<FlashcardWorldCardElement>();
    types.Add<HintableText>();
    types.Add<HintPopup>();
    types.Add<JuicyButton>();
    types.Add<MenuTopBar>();
    types.Add<PaginationControls>();
    types.Add<PointingCard>();
    types.Add<WorldLevelUnlockElement>();
    types.Add<WorldLevelUnlockModalUnlock>();
    // In a cascade a later sheet wins over an equal rule in an earlier one, so the order of the
    // two counts.
    for (const auto* sheet : {"Styles/Tokens.css", "Styles/KivoWorld.css"}) documents.AddSheet(assets.Load<StyleSheet>(sheet));

    // Applies the present theme; the subscription below covers only later changes.
    documents.SetDark(KivoTheme::IsDark());
    // Subscribed with documents as the owner, since the lambda holds a reference to them.
    KivoTheme::Changed().Subscribe(documents,
                                   [&documents](KivoThemeMode mode) { documents.SetDark(mode == KivoThemeMode::Dark); });
}
