/*
 * Puts a CZynEdit window into a visual container as one of its objects. The present colours sit in
 * one member and those saved for each state in a list beside it, which the state overrides have to
 * keep in step.
 */
#pragma once
// An edit box among the objects of a container.

#include "controls/ZynEdit.h"
#include "visual/ZynWndHostVisualObject.h"

class CZynEditVisualObject : public CZynWndHostVisualObject
{
    DECLARE_DYNCREATE(CZynEditVisualObject)

public:
    explicit CZynEditVisualObject(CZynVisualContainer* container = nullptr, CRuntimeClass* windowClass = nullptr);

    // Null where the hosted window is no CZynEdit, since the cast checks the runtime class.
    CZynEdit* GetEdit() { return DYNAMIC_DOWNCAST(CZynEdit, GetHostedWnd()); }
    CString GetText() const; // as the user has left it
    void SetText(const CString& text);
    void SetPrompt(const CString& text);
    const CString& GetPrompt() const { return m_strPrompt; }
    void SetColors(const CZynEditColorTheme& colors);

    CWnd* CreateHostedWnd(const CRect& rect, UINT id, CWnd* parent) override;
    void EnableVisualManagerColors(BOOL enable, BOOL recursive = TRUE) override;
    CZynBaseVisualObject* CreateCopy() const override;
    void CopyFrom(const CZynBaseVisualObject& other) override;

    BOOL SetCurrentState(int state, BOOL redraw = FALSE) override;
    int AddState(int from) override;
    BOOL RemoveState(int state) override;
    void SaveCurrentState() override;
    void SetStatesCount(int count) override;

    CZynEditColorTheme m_colors;
    // Holds copies: a change to m_colors reaches a look already saved here only through Save, or
    // through Select with saveFirst set.
    CZynStateList<CZynEditColorTheme> m_colorStates;

protected:
    CRect GetWindowPlace() override; // a single line is as high as its font wants it

private:
    CZynEdit* GetExistingEdit() const { return DYNAMIC_DOWNCAST(CZynEdit, GetExistingWnd()); }

    CString m_strText;
    CString m_strPrompt;
};
