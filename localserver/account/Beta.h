#pragma once

class ClientLink;

/// Whether a player who logs in is first asked to take part in a closed test, as scripts order by "beta". The login waits for a yes.
bool askForBeta(ClientLink& client);
