#pragma once
// The shortcut keys of the frame or of a kind of document, while a dialog changes them. Every change counts at once.

#include <vector>

#include "platform/platform.h"

class CKeyTable
{
public:
    explicit CKeyTable(CFrameWnd* frame) : m_pFrame(frame) {}

    // Item data are what Load takes. The frame's own table is selected, else the first one.
    void FillOwners(CComboBox& combo, BOOL documents) const;
    HICON Load(CMultiDocTemplate* document); // null: the frame's own. The icon stands for it

    const ACCEL* Find(const ACCEL& key) const;         // null: it is free
    void ListKeys(CListBox& list, UINT command) const; // item data are indexes
    // FALSE: the application refuses, and nothing has changed.
    BOOL Assign(const ACCEL& key);
    BOOL Remove(size_t index);

private:
    BOOL Apply(std::vector<ACCEL> keys);

    CFrameWnd* m_pFrame;
    CMultiDocTemplate* m_pDocument = nullptr;
    std::vector<ACCEL> m_keys;
};
