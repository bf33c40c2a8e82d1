#pragma once
#include <map>
#include <string>
#include <vector>

// How things are ordered in one language: what a shopkeeper listens for, and what they say. "{}" stands for what is filled in.
struct OrderPhrases {
    struct Item {
        std::string Key;
        std::vector<std::string> Hears;                // the first is what the shopkeeper calls it
        std::string Order;                             // how to ask for it: "Un café"
        std::map<std::string, std::string> Questions;  // by descriptor key
    };

    // One value of a descriptor.
    struct Value {
        std::string Key;
        std::vector<std::string> Hears;    // the shopkeeper suggests the form that the question has, or else the first
        std::vector<std::string> Answers;  // count only right after the question, like "sí"
    };

    std::string Goal, Opening;
    std::string NotUnderstood, SoldOut, Offer, And, Suggestion;
    std::string Of;  // begins an answer that names a flavor: "de"
    std::vector<std::string> AsksForMenu, Leaves;
    std::vector<Item> Items;
    std::map<std::string, std::vector<Value>> Descriptors;  // by key
};
