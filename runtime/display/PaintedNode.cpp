/*
 * Keeps one list of finished pictures for the whole program, with the sum of their bytes; a
 * picture enters it when made and leaves it when destroyed.
 */
#include "runtime/display/PaintedNode.h"

namespace {
struct Kept {
    std::vector<KeptPicture*> pictures;
    size_t bytes = 0;
};
Kept& kept() { // never destroyed: nodes may live until the very end of the program
    static Kept& all = *new Kept;
    return all;
}
} // namespace

PixelBox Ink::pixels(const Matrix& toTarget, double scale) const {
    return box.isEmpty() ? PixelBox() : PixelBox::around(toTarget.apply(box).grownBy(margin * scale));
}

bool KeptPicture::makeRoom(size_t bytes, size_t room, uint32_t time) {
    // Without this, the loop could empty the list and then look for the oldest of none.
    if (bytes > room) return false;
    while (kept().bytes + bytes > room) {
        const auto& pictures = kept().pictures;
        KeptPicture* oldest = *std::min_element(pictures.begin(), pictures.end(),
                                                [](const auto* one, const auto* other) { return one->_usedAt < other->_usedAt; });
        if (oldest->_usedAt >= time) return false;
        // Destroys the picture, whose destructor takes it off the list and its bytes off the sum;
        // the loop needs that to get on.
        oldest->_owner.reset();
    }
    return true;
}

size_t KeptPicture::bytes() { return kept().bytes; }

void KeptPicture::dropAll() {
    while (!kept().pictures.empty()) kept().pictures.back()->_owner.reset();
}

KeptPicture::KeptPicture(Owner& owner, Layer layer, const Matrix& matrix, Kind kind)
    : _owner(owner), _layer(std::move(layer)), _back(matrix.inverse()), _kind(kind) {
    kept().pictures.push_back(this);
    kept().bytes += _layer.bytes();
}

KeptPicture::~KeptPicture() {
    std::erase(kept().pictures, this);
    kept().bytes -= _layer.bytes();
}

Matrix KeptPicture::wayTo(const Matrix& matrix) const { return matrix.after(_back); }
