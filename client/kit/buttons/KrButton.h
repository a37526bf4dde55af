#pragma once

#include "client/common/Handler.h"
#include "client/common/KrClip.h"

class KrButtonCore;
class KrItem;
class PictureNode;

/// The standard button: a caption, a background and a picture, as far as its design has them. Made from placeholders by the screens
/// manager; the kinds ("pictureE", "arrowLeft", …) are designs of their own for this class (ButtonSkins.h).
class KrButton : public KrClip {
public:
    KrButton();
    ~KrButton() override;

    /// The background is a frame's label: "blue", "green", "orange" or "red". In phone mode the touch dispatch calls the screen's handler
    /// and `click` stays empty.
    void initialize(std::string_view caption, std::string_view background = "", const Ref<Clip>& picture = {}, Handler<> click = {},
                    bool runAsMobile = true);
    Ref<KrButtonCore> buttonCore;

    void setButtonName(std::string_view caption);
    void changeFontSize(int32_t size); ///< -1 the designed one, 0 the language's
    void changeFontColor(Colour colour);
    void setBackground(std::string_view label); ///< before `initialize`; phone mode keeps a picture of the one it finds
    void replacePicture(const Ref<Clip>& picture);
    void replaceItem(const Ref<KrItem>& item);
    void addPictureBlackBorder(bool strong);

    void enableMe();
    void disableMe();
    void disableMe_noDisabledEffect();
    void activateSoundFunctions(Handler<> clickSound, Handler<> rolloverSound);

private:
    void drawCaption();
    void drawPicture();
    void drawBackground();
    void showPointer(bool isOver);
    void pointerOver() { showPointer(true); }
    void pointerOut() { showPointer(false); }
    void sinkFace(bool isPressed);
    void fadeFace(bool isDisabled);

    Container& mouseHitArea = child("mouseHitArea");
    Clip& selectedEffect = child("selectedEffect");
    Clip& mouseOverEffect = child("mouseOverEffect");
    Container& disabledEffect = child("disabledEffect");
    Clip* mcBackground = optionalChild("mcBackground");
    Clip* pictureHolder = optionalChild("pictureHolder");
    Clip* pictureSizer = optionalChild("pictureSizer");
    TextField* txtButtonName = optionalChild("txtButtonName");

    Ref<Container> _face = make<Container>(); // what stands on the background: picture and caption
    Ref<Clip> _picture;
    Ref<KrItem> _item;
    Ref<PictureNode> _captionBitmap, _pictureBitmap;
    bool _runAsMobile = true;
    int32_t _fontSize = -1;
};
