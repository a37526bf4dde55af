#pragma once

class Clip;

/// Sizes of clips.
class McUtils {
public:
    McUtils() = delete;
    static void resize(Clip& clip, double size); ///< the longer side, in proportion
};
