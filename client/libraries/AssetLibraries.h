#pragma once

#include "runtime/base/Answer.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>

class Clip;
class Event;
class Library;
class LibraryLoad;
class Sound;

/// The libraries that clips and sounds come from: those that the program starts with, and the extension, which comes while the player logs
/// in and goes before the others.
class AssetLibraries {
public:
    AssetLibraries();
    ~AssetLibraries();

    /// Loads the start libraries one after another. Progress goes from 0 to 100.
    void initialize(std::function<void(double)> progress, Answer<> complete, std::function<void(std::string_view)> status,
                    std::string_view clientVersion);
    void loadGeneralLibraryExtension();
    bool generalLibraryExtensionLoaded() const { return _extensionState == ExtensionState::Loaded; }
    bool generalLibraryExtensionLoading() const { return _extensionState == ExtensionState::Loading; }

    Ref<Clip> makeAsset(std::string_view library, std::string_view name); ///< an error for an unknown one; so is the next
    Ref<Sound> getSound(std::string_view name);

private:
    enum class ExtensionState { None, Loading, Loaded };
    using Listener = void (AssetLibraries::*)(const Event&);

    Ref<LibraryLoad> load(std::string address, std::string_view status, Listener progressed, Listener loaded, Listener failed);
    void loadNext();
    void libraryProgressed(const Event& event);
    void libraryLoaded(const Event&);
    void libraryFailed(const Event& event);
    void extensionProgressed(const Event& event);
    void extensionLoaded(const Event&);
    void extensionFailed(const Event&);
    void keepExtension() const;

    std::function<void(double)> _progress;
    Answer<> _complete;
    std::function<void(std::string_view)> _status;
    std::string _clientVersion;
    std::vector<Ref<Library>> _libraries; // in the order of the start
    Ref<LibraryLoad> _startLoad, _extensionLoad;
    Ref<Library> _extension;
    ExtensionState _extensionState = ExtensionState::None;
    std::map<std::string, Ref<Sound>, std::less<>> _sounds;
};
