#pragma once
#include "platform/platform.h"

// The commands that a quick access toolbar has before the user changes it, and may offer.
struct CZynRibbonQATDefaultState {
    void AddCommand(UINT id, BOOL visible = TRUE)
    {
        m_arCommands.Add(id);
        m_arVisible.Add(visible);
    }
    void RemoveAll()
    {
        m_arCommands.RemoveAll();
        m_arVisible.RemoveAll();
    }
    void CopyFrom(const CZynRibbonQATDefaultState& other)
    {
        m_arCommands.Copy(other.m_arCommands);
        m_arVisible.Copy(other.m_arVisible);
    }
    BOOL IsEmpty() const { return m_arCommands.IsEmpty(); }

    CArray<UINT, UINT> m_arCommands;
    CArray<BOOL, BOOL> m_arVisible; // one for each command
};
