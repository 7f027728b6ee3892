#pragma once
// Buttons that stand on no toolbar: what the program defines, what was stored, copies.

#include <memory>

#include "bars/toolbars/ZynToolbarButton.h"

class CZynToolBar;

inline void DeleteAll(CObList& buttons)
{
    while (!buttons.IsEmpty())
        delete buttons.RemoveHead();
}

inline void MoveButtons(CObList& from, CObList& to)
{
    while (!from.IsEmpty())
        to.AddTail(from.RemoveHead());
}

// Buttons that are not handed on.
struct ButtonList {
    ~ButtonList() { DeleteAll(m_buttons); }
    CObList m_buttons;
};

// Where a class can't be stored, a plain button is, as the command finds the program's own button again. This style
// tells it from one that the user put there.
constexpr UINT StandIn = 0x40000000;
CZynToolbarButton* GetStandIn(CZynToolbarButton* button, ButtonList& standIns); // the button itself where it can be
// Null where it stands for none, or for one that no bar has; those of the first bar go before others.
std::unique_ptr<CZynToolbarButton> MakeOwnButton(const CZynToolbarButton& standIn, const CZynToolBar* first = nullptr);

inline CZynToolbarButton* FindCommand(const CObList& buttons, UINT command)
{
    for (POSITION pos = buttons.GetHeadPosition(); pos;) {
        auto* button = static_cast<CZynToolbarButton*>(buttons.GetNext(pos));
        if (button->m_nID == command)
            return button;
    }
    return nullptr;
}

// Null for a class that can't be made by name.
inline std::unique_ptr<CZynToolbarButton> Copy(const CZynToolbarButton& button)
{
    std::unique_ptr<CZynToolbarButton> copy(static_cast<CZynToolbarButton*>(button.GetRuntimeClass()->CreateObject()));
    if (copy)
        copy->CopyFrom(button);
    return copy;
}

// What the user chose for a button.
inline void CopyLook(const CZynToolbarButton& from, CZynToolbarButton& to)
{
    to.m_strText = from.m_strText;
    to.m_bVisible = from.m_bVisible;
    if (from.GetImage() < 0) // it may draw itself
        return;
    to.m_bText = from.m_bText;
    to.m_bImage = from.m_bImage;
    to.m_bUserButton = from.m_bUserButton;
    to.m_nUserImage = from.m_nUserImage;
    if (to.m_nImage < 0)
        to.m_nImage = from.m_nImage;
}
