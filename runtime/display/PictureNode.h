/*
 * Puts a picture on the display and stays entered in its list of viewers, so that new pixels come
 * back through `pictureChanged` as a change of look.
 */
#pragma once

#include "runtime/display/Node.h"
#include "runtime/display/Picture.h"

/// Shows a picture, smoothed at any scale.
class PictureNode final : public Node {
public:
    explicit PictureNode(Ref<Picture> picture = {});
    ~PictureNode() override;

    const Ref<Picture>& picture() const { return _picture; }
    void setPicture(Ref<Picture> picture);

    Rect contentBounds(const Matrix& matrix, Outlines outlines) const override;
    bool contentIsHitBy(Point own) const override; ///< its whole box
    void drawContent(cairo_t* cairo) const override;

private:
    friend class Picture;
    void pictureChanged() { changed(Change::Look); }

    // May be null; then the node has no bounds and draws nothing.
    Ref<Picture> _picture;
};
