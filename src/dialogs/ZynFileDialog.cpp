/*
 * Supplies the run-time class and an empty message map.
 */
#include "dialogs/ZynFileDialog.h"

IMPLEMENT_DYNAMIC(CZynFileDialog, CFileDialog)

BEGIN_MESSAGE_MAP(CZynFileDialog, CFileDialog)
END_MESSAGE_MAP()
