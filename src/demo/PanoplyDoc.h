#pragma once
#include "platform/platform.h"

// Documents hold nothing here: the frame and its views need one. The editor shows what is in the file of the
// document; files stay as they are.
class CPanoplyDoc : public CDocument
{
    DECLARE_DYNCREATE(CPanoplyDoc)

public:
    BOOL SaveModified() override { return TRUE; }           // what a view marks as changed can't be stored
    BOOL OnSaveDocument(LPCTSTR) override { return FALSE; } // it would empty the file

protected:
    afx_msg void OnUpdateFileCommand(CCmdUI* cmdUI) { cmdUI->Enable(FALSE); }
    DECLARE_MESSAGE_MAP()
};
