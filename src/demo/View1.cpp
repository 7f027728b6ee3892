/*
 * Shows a booking form. DoDataExchange ties the member controls to the items of the dialog, and
 * OnInitialUpdate then fills them once.
 */
#include "demo/View1.h"

#include "core/ZynCommonTools.h"
#include "resources/demo/Ids.h"

IMPLEMENT_DYNCREATE(CView1, CZynFormView)

BEGIN_MESSAGE_MAP(CView1, CZynFormView)
ON_COMMAND(IDC_RESERVE, &CView1::OnReserve)
END_MESSAGE_MAP()

CView1::CView1() : CZynFormView(IDD_RESERVATION)
{
    SetThemedLook();
}

void CView1::DoDataExchange(CDataExchange* dx)
{
    CZynFormView::DoDataExchange(dx);
    DDX_Control(dx, IDC_HOTEL_PICTURE, m_wndPicture);
    DDX_Control(dx, IDC_HOTEL_NAME, m_wndTitle);
    DDX_Control(dx, IDC_HOTEL_RATING, m_wndRating);
    DDX_Control(dx, IDC_DATE_FROM, m_wndFrom);
    DDX_Control(dx, IDC_DATE_TO, m_wndTo);
    DDX_Control(dx, IDC_GUEST_NAME, m_wndName);
    DDX_Control(dx, IDC_GUEST_SURNAME, m_wndSurname);
    DDX_Control(dx, IDC_GUEST_PHONE, m_wndPhone);
    // The index of the chosen item is exchanged, counted from 0: a value of 1 picks the second
    // one.
    DDX_CBIndex(dx, IDC_ADULTS, m_nAdults);
    DDX_CBIndex(dx, IDC_CHILDREN, m_nChildren);
    DDX_CBIndex(dx, IDC_ROOMS, m_nRooms);
}

void CView1::OnInitialUpdate()
{
    CZynFormView::OnInitialUpdate();
    // MFC can call this again for the same view, when another document is opened; what has been
    // typed must stay.
    if (m_bIsFilled)
        return;
    // Comes before SetLargeFont, or the title would get the regular font back.
    SendMessageToDescendants(WM_SETFONT, WPARAM(CZynCommonTools::GetRegularFont(this)->GetSafeHandle()));
    m_wndTitle.SetLargeFont();
    m_wndPicture.SetImage(IDR_HOTEL, TRUE, CZynStatic::ResizeControl);
    m_wndRating.SetFractionalRating(4.4);
    m_wndRating.SetReadOnly();
    m_wndRating.SetAlignment(CZynRatingCtrl::AlignRight);

    const COleDateTime today = COleDateTime::GetCurrentTime();
    for (CZynDateTimeCtrl* date : {&m_wndFrom, &m_wndTo}) {
        // A date with its calendar, and nothing else.
        date->SetState(CZynDateTimeCtrl::ShowDate | CZynDateTimeCtrl::DropButton, 0x1BF);
        date->SetSpinBorderless();
    }
    m_wndFrom.SetDateTime(today);
    m_wndTo.SetDateTime(today + COleDateTimeSpan(7, 0, 0, 0));
    m_wndName.SetPrompt(u"Enter your name");
    m_wndSurname.SetPrompt(u"Enter your surname");
    // Mask, template and text are 15 characters each and match by position: digits go to 1-3, 6-8,
    // 10-11 and 13-14, the template shows the rest.
    m_wndPhone.SetMask(u" ddd  ddd dd dd", u"(___) ___-__-__", u' ');
    m_wndPhone.SetWindowText(u"(   )    -  -  ");
    m_bIsFilled = TRUE;
}
