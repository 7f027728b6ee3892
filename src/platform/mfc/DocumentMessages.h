#pragma once
#include "platform/mfc/Frames.h"

// To views before their document is saved, or asks whether it has to be: what is being written in them belongs to it.
// Afterwards the document knows of the change. Answered with the editor of a text that can't be taken.
constexpr UINT WM_STOREWRITTEN = 0x0377;

namespace platform
{

void StoreWritten(const CDocument& document, const CFrameWnd* frame = nullptr); // with a frame: in its views

}
