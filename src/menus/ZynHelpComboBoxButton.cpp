/*
 * Stores the help field's prompt right after the combo box's own data, and reads it back in that
 * order.
 */
#include "menus/ZynHelpComboBoxButton.h"

IMPLEMENT_SERIAL(CZynHelpComboBoxButton, CZynToolbarComboBoxButton, VERSIONABLE_SCHEMA | 1)

void CZynHelpComboBoxButton::Serialize(CArchive& archive)
{
    CZynToolbarComboBoxButton::Serialize(archive);
    CString prompt = GetPrompt();
    if (archive.IsStoring()) {
        archive << prompt;
        return;
    }
    archive >> prompt;
    SetPrompt(prompt);
}
