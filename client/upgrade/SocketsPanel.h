#pragma once

#include "client/upgrade/SourcesPanel.h"

/// A panel that takes a fixed number of sources, each into a socket.
class SocketsPanel : public SourcesPanel {
public:
    bool isSourceFull() const final { return getNumOfSource() >= sockets(); }

protected:
    virtual size_t sockets() const = 0; ///< 0 without a target
    void showSources() override;

private:
    void socketClicked(const Event& event);

    Container& mcSockets = child("mcSockets");
    std::vector<uint32_t> _shown; // those whose pictures have come in
};
