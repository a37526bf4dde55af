#pragma once

class ClientLink;

/// Players from before the new gold have to exchange theirs before they come in. Answers whether this one has been asked to.
bool askForGoldConversion(ClientLink& client);
