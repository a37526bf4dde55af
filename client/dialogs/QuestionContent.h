#pragma once

#include "client/dialogs/Question.h"

#include <string_view>
#include <vector>

/// What the confirmation box shows for a question. Texts are marked up.
struct QuestionContent {
    std::string message;
    std::vector<std::string_view> parts; ///< the box's buttons and other members that are shown
    std::string_view badge = "";         ///< a picture on its upper edge: "bullets", "rockets", "weight" or "gold"
    bool isInputSecret = false;
    std::string terms = {}; ///< to be accepted with a tick

    // An item in the place of the message.
    int32_t itemID = 0;
    std::string_view currency = ""; ///< "gold" or "tokens"
    std::string price = {};
    bool isTooExpensive = false;
};

QuestionContent contentOf(const Question& question);

// What questions do in the game. Whoever calls closes the box afterwards, unless another question has been shown meanwhile.
void questionShown(const Question& question);
void questionConfirmed(const Question& question); ///< also by an OK
void questionCancelled(const Question& question);
