#pragma once
#include <string>
#include <vector>

// Talks with the world's characters in the terminal, without a picture:
//     ./run talk bramwell                            read, and choose by number
//     ./run talk bramwell mirra --choices 1,2,1,1,1  one after the other, without a person
//     ./run talk welcome --day Days/01-Bread         a node by its name, on another day than the first
// Each run begins a new visit; the conversations of one run know of each other. Returns the exit code.
int RunTalkCommand(const std::vector<std::string>& arguments);
