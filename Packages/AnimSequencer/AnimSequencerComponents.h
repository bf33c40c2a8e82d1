#pragma once

class ComponentTypes;

// Lets scene files name sequencers, chains, paths, trackers and animated controls.
void AddAnimSequencerComponents(ComponentTypes& types);
