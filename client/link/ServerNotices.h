#pragma once

/// Opens the countdown when a restart has been announced and is still ahead.
void countDownToServerRestart();
