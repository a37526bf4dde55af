/*
 * Sends sixty wrong guesses and one right password for the same name in two spellings, on a
 * virtual clock, and checks when each is answered.
 */
#include "localserver/account/PasswordChecks.h"
#include "runtime/time/Loop.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

/// And the player isn't kept out by those who guess.
TEST(PasswordChecks, whoIsOftenWrongHasToWait) {
    Loop loop(Loop::Time::Virtual);
    const auto checks = make<PasswordChecks>();
    const std::string hash = hashOfPassword("quicksand");
    std::vector<double> answers; // their seconds
    const auto guess = [&] {
        return checks->ask({"Anna", "guess", hash, false}, [&](const PasswordChecks::Answer& answer) {
            EXPECT_FALSE(answer.isRight);
            answers.push_back(std::round(loop.now() / 1000));
        });
    };
    for (int i = 0; i < 60; ++i) EXPECT_EQ(guess(), i <= 50) << i << ": more than that are turned away";
    EXPECT_THAT(answers, testing::IsEmpty()) << "they are checked beside the loop";

    double playersAnswer = -1;
    checks->ask({"anna", "quicksand", hash, true}, [&](const PasswordChecks::Answer& answer) {
        EXPECT_TRUE(answer.isRight);
        playersAnswer = loop.now();
    });
    loop.settle();
    EXPECT_EQ(playersAnswer, 0);
    loop.advance(70'000);
    // The first three are answered at once, then the waits double: 1, 2, 4, 8 and 16 seconds. The
    // next is 30 rather than 32, so 61 is the last within 70 seconds.
    EXPECT_THAT(answers, ElementsAre(0, 0, 0, 1, 3, 7, 15, 31, 61));
}
