#pragma once

#include "runtime/device/AdNetwork.h"
#include "runtime/display/Stage.h"

class ShortFilm;

/// An advertising network of our own, with one film of the game's world. It tells what others tell: what is loaded, shown, closed early and
/// watched to the end.
class ShortFilms final : public AdNetwork {
public:
    explicit ShortFilms(Ref<Stage> stage);
    ~ShortFilms() override;

    bool isSupported() const override { return true; }
    void setUp(const std::string& applicationKey) override;
    void loadInterstitial() override;
    bool isInterstitialReady() const override { return _isLoaded && !_film; }
    void showInterstitial(const std::string& placement) override;
    bool isVideoAvailable() const override { return _isSetUp && !_film; }
    void showVideo(const std::string& placement) override;

private:
    void loaded();
    void show(bool isForReward);
    void ended();
    void closed();

    const Ref<Stage> _stage;
    Ref<ShortFilm> _film; // while it is shown
    bool _isSetUp = false, _isLoaded = false, _isForReward = false;
};
