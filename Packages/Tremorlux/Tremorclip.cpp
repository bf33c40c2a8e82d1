/*
 * Parses a clip's JSON text into the data a Tremorclip carries.
 */
#include "Tremorlux/Tremorclip.h"

#include "Records/Record.h"

Tremorclip Tremorclip::FromJson(std::string_view json) { return {ReadRecord<HapticData>(json)}; }
