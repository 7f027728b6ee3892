#pragma once
// What a surface of tiles is made of: tiles, the captions of their groups and the buttons of its caption. A click on an
// element opens its view over the tiles, or is told to the window's owner.

#include "core/ZynUILanguageManager.h"
#include "graphics/ZynGraphicsManager.h"

class CZynWinUITiles;

class CZynWinUIBaseObject : public CObject
{
    DECLARE_DYNAMIC(CZynWinUIBaseObject)

public:
    enum Look : DWORD { Hot = 1, Pressed = 2, Focused = 4 };
    enum TextKind {
        NameText = CZynUILanguageManager::TileName,
        HeaderText,
        DescriptionText,
        CaptionText = CZynUILanguageManager::MessageString,
    };

    virtual void OnDraw(CZynWinUITiles* tiles, CZynGraphicsManager* manager, DWORD look) = 0;
    virtual void OnChangeRect(const CZynRect& previous) {}
    virtual void OnChangeDPI(UINT dpi) {}
    virtual CWnd* CreateView(); // not shown yet; null: there is none
    virtual BOOL IsWide() const { return FALSE; }
    virtual BOOL IsLarge() const { return FALSE; }

    // What descriptions keep of derived elements: markup of their own, inside one tag.
    virtual BOOL SetCustomProps(const CString& text) { return TRUE; }
    virtual void GetCustomProps(CString& text) {}
    virtual void OnAfterLoad() {} // it stands among the tiles

    virtual CString GetAccName();
    virtual CString GetAccValue() { return {}; }
    virtual CString GetAccDescription() { return {}; }
    virtual int GetAccRole() const;
    virtual CString GetAccDefaultAction() { return u"Open"; }
    virtual int GetAccState() const;

    void SetName(LPCTSTR name) { m_strName = name; }
    void SetToolTip(LPCTSTR title) { m_strToolTip = title; }
    void SetToolTipDescription(LPCTSTR description) { m_strToolTipDescription = description; }
    // A window of the class; a visual container loads the resource. Without a caption the element's name is shown.
    void SetView(CRuntimeClass* viewClass, UINT resourceId = 0, LPCTSTR caption = nullptr);
    void SetVisible(BOOL visible);
    void Redraw();

    CZynWinUITiles* GetOwner() const { return m_pOwner; }
    const CZynRect& GetRect() const { return m_rect; } // in the owner's coordinates; empty: not shown
    BOOL IsVisible() const { return m_bVisible; }
    CString Translate(const CString& text, int kind, BOOL onlyWhenActive = FALSE);

    CString m_strName;
    CString m_strToolTip;
    CString m_strToolTipDescription;
    CZynColor m_textColor; // empty: that of the tiles
    CRuntimeClass* m_pViewClass = nullptr;
    UINT m_nViewResourceId = 0;
    CString m_strViewCaption;

protected:
    friend class CZynWinUITiles;

    CZynWinUITiles* m_pOwner = nullptr;
    CZynRect m_rect;
    BOOL m_bVisible = TRUE;
};
