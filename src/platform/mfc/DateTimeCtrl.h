#pragma once
// The object for a date and time picker.

#include "platform/controls/DateTimePicker.h"
#include "platform/mfc/Wnd.h"
#include "platform/system/DateTime.h"

class CDateTimeCtrl : public CWnd
{
    DECLARE_DYNAMIC(CDateTimeCtrl)

public:
    virtual BOOL Create(DWORD style, const RECT& rect, CWnd* parentWnd, UINT id);

    DWORD GetTime(CTime& time) const; // GDT_VALID, or GDT_NONE
    BOOL GetTime(COleDateTime& time) const;
    // FALSE when the control refuses it. Nobody is told of such changes.
    BOOL SetTime(const CTime* time); // null: none
    BOOL SetTime(const COleDateTime& time);
};
