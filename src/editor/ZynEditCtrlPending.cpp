// Printing waits for the platform's print jobs. Until then nothing of it can be called.

#include "editor/ZynEditCtrl.h"

#define PENDING __attribute__((weak))

PENDING void CZynEditCtrl::BeginPrinting(CDC*) {}
PENDING void CZynEditCtrl::EndPrinting() {}
PENDING void CZynEditCtrl::PrintPage(CDC*, CPrintInfo*) {}
