#pragma once

#include "client/screens/KrBaseScreen.h"

class KrInputFrame;

/// What the forms for user name and password share: inputs in frames, an error line with marks on what is wrong, and the enter key.
class AccountForm : public KrBaseScreen {
public:
    TextField& txtInputUsername = child("txtInputUsername");
    TextField& txtInputPassword = child("txtInputPassword");
    void notifyRemoved() override;

protected:
    using Names = std::vector<std::string_view>;

    /// With the design's names of the error line and of all marks.
    AccountForm(std::string_view errorLine, Names marks);
    void addInput(TextField& input, KrInputFrame& frame, bool isSecret = false); ///< in the order of the tabulator
    void takeEnterKey(KrButton& button, Handler<> click);                        ///< it presses the button until the form closes
    void startTyping();                                                          ///< in the first field that is empty
    void close();

    void showError(std::string_view text, const Names& marks);
    void resetErrorMarkers();
    virtual void drawTexts() = 0; ///< one picture of all texts, whenever one has changed

    bool _connectToTorvaneAccount = false; ///< the account is for the player who is there, not a login

private:
    TextField& _errorLine;
    const Names _marks;
    std::vector<TextField*> _inputs;
};
