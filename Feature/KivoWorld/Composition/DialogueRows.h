#pragma once

class Scope;

// The journal and the dialogue runtime, as rows of the world's scope. They need the player state and the character registry.
void AddJournalAndDialogue(Scope& scope);
