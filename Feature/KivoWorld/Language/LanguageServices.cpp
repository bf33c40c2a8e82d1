/*
 * Registers the language manager under two interfaces, and the language functions as a set that
 * dialogue can call.
 */
#include "Dialogue/IDialogueLineLookup.h"
#include "Injection/Scope.h"
#include "Language/LanguageDialogueFunctions.h"
#include "Language/LanguageManager.h"
#include "PlayerState/IPlayerStateReader.h"

void AddLanguageServices(Scope& scope) {
    scope.Register<LanguageManager>().As<ILanguageManager, ILanguageDebug>();
    scope.Register<LanguageDialogueFunctions>().As<IDialogueFunctionSet>();
}
