/*
 * Puts up a frame window with a small ribbon and turns its commands into log lines that tests can
 * compare. A message comes to WindowProc first, where a test's hook may act on it or even destroy
 * the window, and then goes on to the base class. A command reaches OnCommand, which logs it and
 * runs a second hook before the base class gets it. The fixture makes the frame, binds its bar and
 * both tabs, and lays them out before a test begins.
 */
#pragma once
// A frame that carries a ribbon of two categories, and writes down the commands that it gets.

#include "core/ZynMessages.h"
#include "frames/ZynFrameWnd.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonUserChanges.h"
#include "support/Program.h"

class RibbonFrame : public CZynFrameWnd
{
public:
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
    {
        // lParam is zero for a chosen command but holds a window handle when a control notifies,
        // so typing in a field leaves no line. Paste gives "command 1001".
        if (!lParam)
            Log().push_back("command " + std::to_string(LOWORD(wParam)));
        if (onCommand)
            onCommand();
        return CZynFrameWnd::OnCommand(wParam, lParam);
    }

    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override
    {
        // Update queries end here as enabled and don't reach the base class, so commands without a
        // handler can still be chosen.
        if (code != CN_UPDATE_COMMAND_UI)
            return CZynFrameWnd::OnCmdMsg(id, code, extra, info);
        static_cast<CCmdUI*>(extra)->Enable();
        return TRUE;
    }

    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        if (onNotification && (message == WM_COMMAND || message >= 0xC000)) {
            // Kept before the hook runs, as no member may be read once the hook has destroyed the
            // window.
            const HWND window = m_hWnd;
            onNotification(message);
            if (!::IsWindow(window))
                return 0;
        }
        if (message == ZYLM_ON_BEFORE_ASSIGN_RIBBON_KEY)
            return refusedKeys;
        return CZynFrameWnd::WindowProc(message, wParam, lParam);
    }

    CZynRibbonBar bar{FALSE};
    BOOL refusedKeys = FALSE;
    std::function<void()> onCommand;
    std::function<void(UINT)> onNotification; // of commands, too
};

struct RibbonProgram : Program {
    enum : UINT { Paste = 1001, Cut = 1002, Copy = 1003, Find = 1011, Replace = 1012, Table = 1021, Chart = 1022 };

    explicit RibbonProgram(int width = 900) : frame(MakeFrame(width)), bar(frame->bar)
    {
        app.m_pMainWnd = frame;
        home = bar.GetCategory(0);
        insert = bar.GetCategory(1);
        Relayout();
    }

    static RibbonFrame* MakeFrame(int width = 900)
    {
        TakeLog();
        auto* frame = new RibbonFrame;
        frame->Create(nullptr, u"Ribbon", WS_OVERLAPPEDWINDOW | WS_VISIBLE, CRect(50, 50, 50 + width, 550));
        frame->m_bAutoMenuEnable = FALSE;
        CZynRibbonBar& bar = frame->bar;
        bar.Create(frame);
        CZynRibbonCategory* home = bar.AddCategory(u"&Home");
        CZynRibbonPanel* clipboard = home->AddPanel(u"Clipboard\nC");
        // What follows the line break is the key tip, here V; a tab takes the letter after its
        // ampersand.
        Add(clipboard, Paste, u"Paste\nV");
        Add(clipboard, Cut, u"Cut\nX");
        Add(clipboard, Copy, u"Copy\nFC");
        CZynRibbonPanel* editing = home->AddPanel(u"Editing\nE");
        Add(editing, Find, u"Find\nFD");
        Add(editing, Replace, u"Replace\nR");
        CZynRibbonPanel* objects = bar.AddCategory(u"&Insert")->AddPanel(u"Objects");
        Add(objects, Table, u"Table\nT");
        Add(objects, Chart, u"Chart\nC");
        return frame;
    }

    static CZynRibbonButton* Add(CZynRibbonPanel* panel, UINT id, LPCTSTR text)
    {
        auto* button = new CZynRibbonButton(id, text, 0, 0);
        panel->Add(button);
        return button;
    }

    // A tab with one panel of two elements reads "Tab(Panel:one two )", as each element leaves a
    // space behind it.
    static std::string Describe(const CZynRibbonBar& bar) // what is seen, in its order
    {
        CString text;
        CZynRibbonBar::Categories categories;
        bar.GetCategoriesInOrder(categories);
        for (int i = 0; i < int(categories.GetSize()); ++i) {
            if (!bar.IsCategoryShown(categories[i]))
                continue;
            text += categories[i]->GetDisplayName() + u"(";
            CZynRibbonCategory::Panels panels;
            categories[i]->GetPanelsInOrder(panels);
            for (int k = 0; k < int(panels.GetSize()); ++k) {
                if (bar.GetCustomization().IsPanelHidden(panels[k]))
                    continue;
                text += panels[k]->GetDisplayName() + u":";
                for (int n = 0; n < panels[k]->GetCount(); ++n)
                    text += panels[k]->GetElement(n)->GetText() + u" ";
            }
            text += u")";
        }
        return std::string(CStringA(text));
    }

    void Relayout()
    {
        bar.ForceRecalcLayout();
        frame->RecalcLayout();
        test::Settle();
    }

    void SetWidth(int width)
    {
        // SWP_NOMOVE makes the zeros meaningless, and 500 is the height that MakeFrame gave, so
        // the width alone changes.
        frame->SetWindowPos(nullptr, 0, 0, width, 500, SWP_NOMOVE | SWP_NOZORDER);
        test::Settle();
    }

    void Click(const CRect& rect) { test::Click(bar, rect.CenterPoint().x, rect.CenterPoint().y); }

    // Must stay declared before bar, which is bound to a member of this frame: members are
    // initialized in the order of their declaration.
    RibbonFrame* frame;
    CZynRibbonBar& bar;
    CZynRibbonCategory* home;
    CZynRibbonCategory* insert;
};
