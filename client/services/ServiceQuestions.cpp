/*
 * Defines the confirmation box's questions about rewarded videos, the rating and the wallet
 * passwords. Each entry pairs a key with its content and, where needed, with what happens on
 * confirming or cancelling.
 */
#include "client/dialogs/QuestionArea.h"
#include "client/game/KrDataManager.h"
#include "client/services/KrKinManager.h"

namespace {
using namespace questions;

// Shared by the three video questions. It has to stay above SERVICE_QUESTIONS, since constants of
// one file are initialized in order and the entries copy or use this one.
const Effect closeVideoOffer = tellIfOpen(SCR_WATCH_REWARDED_VIDEO, "backClicked");

void addServiceQuestions(Questions& ask) {
    ask("rewardVideosGotTokens",
        {.content = shows(text("confirmation_rewardedVideoGotTokens", {{"%AMOUNT%", legendary(id1)}})), .confirmed = closeVideoOffer});
    ask("rewardVideosGotGold", {.content = shows(text("confirmation_rewardedVideoGotGold", {{"%AMOUNT%", legendary(id1WithCommas)}})),
                                .confirmed = closeVideoOffer});
    ask("rewardVideosComeBackLater", {.content = shows(text("confirmation_rewardedVideoComeBackLater")), .confirmed = closeVideoOffer});
    ask("rateBox_usedRated", {.content = shows(text("rateBox_userRated"))});
    // Both password questions hand the typed text to KrKinManager unchanged and report a cancel as
    // well, so that the manager learns of either outcome.
    ask("enterKinWalletPassword_create", {.content = asksForSecret(text("kin_walletPassword_create")),
                                          .confirmed = [](auto& question) { data().kinM->setAccountPassword(question.input); },
                                          .cancelled = [](auto&) { data().kinM->createAccountPasswordCancelled(); }});
    ask("enterKinWalletPassword_restore", {.content = asksForSecret(text("kin_walletPassword_restore")),
                                           .confirmed = [](auto& question) { data().kinM->validateRestoreAccountPassword(question.input); },
                                           .cancelled = [](auto&) { data().kinM->restoreAccountCancelled(); }});
}
const QuestionArea SERVICE_QUESTIONS(addServiceQuestions);
}
