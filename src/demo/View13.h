/*
 * Declares a browser view that opens on a built-in page and recolours that page with the theme.
 */
#pragma once
#include "controls/ZynWebView2View.h"

// Web pages.
class CView13 : public CZynWebView2View
{
    DECLARE_DYNCREATE(CView13)

public:
    void OnInitialUpdate() override;
    void OnDocumentTitleChanged() override {} // other views show and print the same document
    void OnDOMContentLoaded(CZynWebView2DOMContentLoaded& event) override;
    void OnWebMessageReceived(CZynWebView2WebMessageReceived& event) override;

protected:
    afx_msg LRESULT OnChangeVisualManager(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    // Pages from the web keep their colours: the script tests for the data: protocol.
    void ColorStartPage();
};
