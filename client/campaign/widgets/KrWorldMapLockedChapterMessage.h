#pragma once

#include "client/common/KrBaseClass.h"
#include "client/kit/widgets/KrTimer.h"

/// Says when a chapter opens.
class KrWorldMapLockedChapterMessage final : public KrBaseClass {
public:
    void initialize(std::string_view title, double releaseDate, Handler<> unlocked); ///< the date is in the server's seconds
    void removeMe();

private:
    TextField& txtTitle = child("txtTitle");
    KrTimer& mcTimer = child("mcTimer");
};
