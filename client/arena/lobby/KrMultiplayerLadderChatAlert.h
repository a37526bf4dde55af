#pragma once

#include "client/common/KrBaseClass.h"

/// A bubble beside the arena lobby's chat button: somebody has written to the player, or invites.
class KrMultiplayerLadderChatAlert final : public KrBaseClass {
public:
    static constexpr std::string_view MESSAGE_REGULAR = "message_regular", MESSAGE_CLAN = "message_clan",
                                      BATTLE_INVITATION = "battleInvitation", CLAN_INVITATION = "clanInvitation";
    struct Sender {
        uint32_t playerID = 0;
        std::string playerName;
        uint32_t clanID = 0; ///< the sender's, or that of a clan invitation
        std::string clanName;
        uint32_t mechsPerPlayer = 0; ///< of a battle invitation
    };

    KrMultiplayerLadderChatAlert();
    void initialize(std::string_view type, const Sender& sender, uint32_t slot);
    void mouseHitAreaMouseOverSub(); ///< touched: it says what it is about
    void mouseHitAreaClickedSub();   ///< leads into the chat

    /// The same invitation, sent again. False when it is another one, or leaves already.
    bool repeat(std::string_view type, const Sender& sender);

    // Places in the column count from the top; place 0 is the way out.
    void moveTo(uint32_t slot) { _targetSlot = slot; }
    void disappear();
    /// A tick of it. Answers whether it has gone.
    template<class PlaceOfSlot> bool step(PlaceOfSlot yOfSlot) {
        animate();
        return _currentSlot != _targetSlot && moveTowards(yOfSlot(_targetSlot));
    }

private:
    enum class Animation { Appear, Disappear, None };
    void animate();
    bool moveTowards(double y);
    std::string text() const;

    Node& mcMouseOver = child("mcMouseOver");
    std::string _type;
    Sender _sender;
    Animation _animationStatus = Animation::Appear;
    uint32_t _currentSlot = 0, _targetSlot = 0;
};
