#pragma once
#include "bars/toolbars/ZynToolbarComboBoxButton.h"

// The field at the end of a menu bar that takes a question.
class CZynHelpComboBoxButton : public CZynToolbarComboBoxButton
{
    DECLARE_SERIAL(CZynHelpComboBoxButton)

public:
    CZynHelpComboBoxButton() : CZynHelpComboBoxButton(0) {}
    explicit CZynHelpComboBoxButton(UINT id, int image = NoImage, DWORD style = CBS_DROPDOWN, int width = 0,
                                    LPCTSTR prompt = nullptr)
        : CZynToolbarComboBoxButton(id, image, style, width)
    {
        SetPrompt(prompt);
    }

    void Serialize(CArchive& archive) override;
};
