#pragma once

#include <cstdint>
#include <string>

/// What the confirmation box asks or tells.
struct Question {
    std::string type; ///< such as "pleaseWait"; each feature registers its own, see QuestionArea.h
    int64_t id1 = -1; ///< these two mean something else for each type
    int64_t id2 = -1;
    std::string text = {};  ///< the caller's own, for the types that begin with "custom"
    bool isChoice = false;  ///< both answers lead on, so the back key gives none
    std::string input = {}; ///< what the player has typed, once it is answered
};
