/*
 * A word is phrasal when white space is left inside it after trimming: "ice cream" is, " ice " is
 * not.
 */
#include "Flashcards/IVocabularyDeckSource.h"

#include "Text/Trimmed.h"
#include "UI/TextCharacters.h"

#include <algorithm>

bool VocabularyPair::IsPhrasal(std::string_view targetWord) {
    return std::ranges::any_of(ToCodePoints(Trimmed(targetWord)), IsWhiteSpace);
}
