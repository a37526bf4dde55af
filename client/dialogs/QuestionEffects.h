#pragma once

#include "client/dialogs/Question.h"

// What questions do in the game. Whoever calls closes the box afterwards, unless another question has been shown meanwhile.

void questionShown(const Question& question);
void questionConfirmed(const Question& question); ///< also by an OK
void questionCancelled(const Question& question);
