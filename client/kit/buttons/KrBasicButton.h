#pragma once

#include "client/kit/buttons/KrIntractable.h"

/// A designed button with frames "up", "hit" and "disabled": `btnOk.on(HIT, this, &KrScreenNews::okClicked)`.
class KrBasicButton : public KrIntractable {
public:
    KrBasicButton();

    void setText(std::string_view text);
    void setText_withHTMLColoringForMobile(std::string_view text); ///< keeps the colours that the markup sets; smaller where it is too long
    void setSubText(std::string_view text, bool resetFormat = false);
    void fitSubText(std::string_view text); ///< smaller where it is too long, in English, too
    void setTextScale(double scale);        ///< for the texts that follow, too
    void lock();                            ///< shows the lock in the place of the title
    void setContent(const Ref<Node>& content);
    Node* content() const; ///< nothing when there is none

protected:
    void onEnableMe() override { goToState(restingState()); }
    void onDisableMe() override { goToState("disabled"); }
    virtual std::string_view restingState() const { return "up"; }
    void goToState(std::string_view frame);

private:
    void drawTexts();
    void pointerDown();
    void pointerRolledOut();

    TextField* txtTitle = optionalChild("txtTitle");
    TextField* txtSubTitle = optionalChild("txtSubTitle");
    Clip* txtPlaceHolder = optionalChild("txtPlaceHolder");
    Clip* txtSubPlaceHolder = optionalChild("txtSubPlaceHolder");
    Clip* contentPlaceHolder = optionalChild("contentPlaceHolder");
    Clip* contentSizer = optionalChild("contentSizer");
    Container* mcLocked = optionalChild("mcLocked");
    Clip* mcSkins = optionalChild("mcSkins");
    double _originalTextSize = 12;
    double _textScale = 1;
};
