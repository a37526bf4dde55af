#pragma once

#include "program/Game.h"

class KrScreenBattle;

/// Watches the battles of a game, frame by frame, and notes the first thing that can't be right in one: somebody has lost a turn, acted
/// twice, moved somebody else's mech, or stood without a button. It only looks.
class Referee final : public Object {
public:
    explicit Referee(Game& game);
    ~Referee() override;

    const std::string& fault() const { return _fault; } ///< in the player's words, or ""
    bool isFighting() const { return _turn.number > 0; }
    bool isOwnTurn() const { return isFighting() && _turn.isOwn; }
    double secondsLeft() const; ///< of the turn's clock; 0 without one
    int battles() const { return _battles; }

    void allowDeed() { ++_turn.allowed; }       ///< the player has meant to do something. A finger's second tap means nothing.
    void ignoreRequests() { _isAlone = false; } ///< somebody else's can't be told from the player's

private:
    struct Turn {
        uint32_t number = 0; ///< 0 while there is no battle
        bool isOwn = false;
        bool isFlown = false;      ///< the autopilot has had a part in it
        bool hasNoChoice = false;  ///< the mech shuts down by itself, or its drone has flown over from the last fight
        int allowed = 0, done = 0; ///< by the player
        int deeds = 0;             ///< whoever did them, and if by themselves
        int framesWithButton = 0, framesOfForeignChoice = 0;
        double begun = 0; ///< in seconds
    };

    void look();
    void startTurn(KrScreenBattle& battle);
    void judgeTurn();
    void judgeEnd(const KrScreenBattle& battle);
    void judgeDeeds();
    std::vector<std::string> readReport(const KrScreenBattle& battle);
    void count(const std::string& deed);
    void watchControls();
    void watchProgress(const KrScreenBattle& battle);
    void requested(std::string_view request);
    void note(const std::string& fault);

    Game& _game;
    std::string _fault;
    Turn _turn;
    int _battles = 0, _results = 0; // results since the last battle began
    bool _isAlone = true, _isReported = false;
    size_t _read = 0; // of the battle's report
    std::string _state;
    double _stateBegun = 0;
};
