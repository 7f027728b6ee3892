#pragma once
// A real window among the objects of a container. While the container is edited, a picture stands for it, so that it
// can be selected and moved like all others.

#include "visual/ZynBaseVisualObject.h"

class CZynWndHostVisualObject : public CZynBaseVisualObject
{
    DECLARE_DYNAMIC(CZynWndHostVisualObject)

public:
    explicit CZynWndHostVisualObject(CZynVisualContainer* container = nullptr, CRuntimeClass* windowClass = nullptr);
    ~CZynWndHostVisualObject() override;

    // Created once the owner window is there; null before, and where nobody can create it.
    CWnd* GetHostedWnd();
    virtual CWnd* CreateHostedWnd(const CRect& rect, UINT id, CWnd* parent); // the object's
    virtual void RepositionHostedWnd();

    void SetTextFormat(const CZynTextFormat& format, BOOL redraw = FALSE);
    const CZynTextFormat& GetTextFormat() const { return m_textFormat; }

    // Five numbers that descriptions keep for each colour theme; their meaning is that of derived classes.
    struct StateRecord {
        int values[5] = {-1, -1, -1, -1, -1};
    };
    virtual void ApplyStateRecord(const StateRecord& record, BOOL redraw = FALSE);

    void OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes) override;
    void OnHidden() override;
    void SetDirty(BOOL dirty, BOOL redraw = FALSE) override;
    void SetScrollOffset(const CZynPoint& offset) override;
    void SetScaleRatio(const CZynSize& previous) override;
    void OnAfterSetRect(const CZynRect& previous) override { RepositionHostedWnd(); }
    void OnAddToContainer(CZynVisualContainer* container) override { RepositionHostedWnd(); }
    CWnd* SetOwnerWnd(CWnd* window, BOOL redraw = FALSE) override;
    CZynBaseVisualObject* CreateCopy() const override; // null: a derived class makes its own
    void CopyFrom(const CZynBaseVisualObject& other) override;
    void OnChangeVisualManager() override;
    void OnChangeDPI(UINT dpi) override;

    BOOL SetCurrentState(int state, BOOL redraw = FALSE) override;
    int AddState(int from) override;
    BOOL RemoveState(int state) override;
    void SaveCurrentState() override;
    void SetStatesCount(int count) override;
    int GetStatesCount() const override { return int(m_states.looks.size()); }

    LONG GetAccChildCount() override;
    HRESULT get_accChild(VARIANT child, IDispatch** childObject) override;
    HRESULT get_accName(VARIANT child, BSTR* name) override;
    HRESULT get_accRole(VARIANT child, VARIANT* role) override;
    HRESULT get_accState(VARIANT child, VARIANT* state) override;

    CRuntimeClass* m_pWindowClass;
    StateRecord m_record;
    CZynStateList<StateRecord> m_states;

protected:
    CWnd* GetExistingWnd() const;
    virtual CRect GetWindowPlace(); // in the owner window
    virtual double GetFontScale() const { return GetScale(); }

private:
    void UpdateFont();
    void TakePicture();

    CWnd* m_pWnd = nullptr; // owned
    CFont m_font;
    CZynTextFormat m_textFormat; // without a family: the interface's own
};
