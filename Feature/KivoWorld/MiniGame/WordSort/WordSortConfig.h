/*
 * Holds the words and numbers of a word game. With the topic "food", the default prompt reads
 * "Find me words about food".
 */
#pragma once
#include <string>
#include <vector>

#include <boost/algorithm/string/replace.hpp>

struct WordSortConfig {
    std::string Topic;
    std::string PromptTemplate = "Find me words about {topic}";
    std::vector<std::string> CorrectWords, DistractorWords;
    int CorrectWordsPerWave = 5, DistractorWordsPerWave = 10;
    float GameDurationSeconds = 45;

    std::string Prompt() const { return boost::replace_all_copy(PromptTemplate, "{topic}", Topic); }
};
