#pragma once
#include "menus/ZynDropDownList.h"

class CZynEdit;

// The completions of an edit, below it.
class CZynEditDropDownList : public CZynDropDownList
{
    DECLARE_DYNAMIC(CZynEditDropDownList)

public:
    explicit CZynEditDropDownList(CZynEdit* edit);
    ~CZynEditDropDownList() override;

    virtual BOOL IsSameList(const CStringList& texts) const;
    void Detach() { m_pEdit = nullptr; } // the edit has forgotten it
    void SendKey(UINT virtKey);          // of those that move in the list
    int GetKeySel() const;               // the text that keys have led to, not the mouse; -1: none

    void OnChooseItem(UINT command) override;
    void OnChangeHot(int hot) override;
    CFont* GetMenuFont() const override;

private:
    CZynEdit* m_pEdit;
    BOOL m_bInKey = FALSE;
    int m_nKeySel = -1;
};
