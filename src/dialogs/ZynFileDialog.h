#pragma once
#include "platform/platform.h"

// The system's dialog under a class of the library's, for programs that tell their dialogs apart by class.
class CZynFileDialog : public CFileDialog
{
    DECLARE_DYNAMIC(CZynFileDialog)

public:
    using CFileDialog::CFileDialog;

protected:
    DECLARE_MESSAGE_MAP()
};
