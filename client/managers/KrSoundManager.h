#pragma once

#include "client/common/ManagerAccess.h"

#include <memory>

/// Sound effects and music, reached as `soundM`.
class KrSoundManager final : public Object, public Singleton<KrSoundManager>, protected ManagerAccess {
public:
    KrSoundManager();
    ~KrSoundManager() override;
    void initialize();
    void onEnterFrameTrigger();

    void createSound(std::string_view name, double volume = 1);
    void createMusic(std::string_view track, std::string_view nextTrack); ///< or goes on with the last one, if it was short
    void removeAllMusic();                                                ///< fades out
    void resetMusicTrackParameters();                                     ///< the next music starts from its beginning

    bool sound() const;
    void setSound(bool on);
    bool music() const;
    void setMusic(bool on, bool apply = false); ///< `apply` also to what is playing

private:
    struct Playing;
    std::unique_ptr<Playing> _playing;
};
