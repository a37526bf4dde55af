#pragma once

#include "runtime/display/Layer.h"

#include <vector>

class Node;

/// Where something can leave pixels.
struct Ink {
    Rect box;
    double margin = 0; ///< how far filters reach beyond it, in units of the stage

    void add(const Ink& other) {
        box = box.united(other.box);
        margin = std::max(margin, other.margin);
    }
    PixelBox pixels(const Matrix& toTarget, double scale) const; ///< `scale`: pixels in a unit of the stage
};

/// A node's finished picture, before it is placed, faded, blended and masked. All together stay within a room; the oldest go first.
class KeptPicture {
public:
    using Owner = std::unique_ptr<KeptPicture>;
    struct Kind {
        bool isRough; ///< good enough while its node moves
        bool isPart;  ///< what lies in the window
    };

    /// `room`: bytes for all. Answers false when there is none beside the pictures that have been used since `time`.
    static bool makeRoom(size_t bytes, size_t room, uint32_t time);
    static size_t bytes();
    static void dropAll();

    KeptPicture(Owner& owner, Layer layer, const Matrix& matrix, Kind kind);
    ~KeptPicture();

    const Layer& layer() const { return _layer; }
    Matrix wayTo(const Matrix& matrix) const; ///< from its pixels to those of the node shown through another matrix
    Kind kind() const { return _kind; }
    void use(uint32_t time) { _usedAt = time; }

private:
    Owner& _owner;
    Layer _layer;
    Matrix _back;
    Kind _kind;
    uint32_t _usedAt = 0;
};

/// What the painter remembers of a node that it has shown.
struct PaintedNode {
    struct Child {
        const Node* node;
        Ink ink;
        Rect cover;
    };
    Ink ink;                     // with its children, in its own coordinates
    Rect own;                    // what it draws itself
    Rect ownCover;               // the largest box in that which nothing shines through
    Rect cover;                  // the same with its children
    std::vector<Child> children; // as they were shown, in the coordinates of this node
    double work = 0;             // nanoseconds that drawing takes, roughly
    int levels = 0;              // of children below; a holder of one child adds none
    bool hasEffects = false;     // or a mask
    uint32_t changedAt = 0;      // the paint that found its look changed

    uint32_t seenAt = 0; // the paint that last showed it, and how
    bool isResting = false;
    bool isScaling = false; // or turning
    Matrix matrix;
    KeptPicture::Owner picture;
};
