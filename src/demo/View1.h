#pragma once
#include "controls/ZynDateTimeCtrl.h"
#include "controls/ZynMaskEdit.h"
#include "controls/ZynRatingCtrl.h"
#include "controls/ZynStatic.h"
#include "frames/ZynFormView.h"

// A form of themed controls: rooms of a hotel are reserved.
class CView1 : public CZynFormView
{
    DECLARE_DYNCREATE(CView1)

public:
    CView1();
    void OnInitialUpdate() override;

protected:
    void DoDataExchange(CDataExchange* dx) override;

    afx_msg void OnReserve() {} // there is no hotel
    DECLARE_MESSAGE_MAP()

private:
    CZynStatic m_wndPicture;
    CZynStatic m_wndTitle;
    CZynRatingCtrl m_wndRating;
    CZynDateTimeCtrl m_wndFrom;
    CZynDateTimeCtrl m_wndTo;
    CZynEdit m_wndName;
    CZynEdit m_wndSurname;
    CZynMaskEdit m_wndPhone;
    int m_nAdults = 1; // items of the lists
    int m_nChildren = 1;
    int m_nRooms = 0;
    BOOL m_bIsFilled = FALSE;
};
