#pragma once
// Where a planner keeps its appointments, for one or for several resources.

#include "planner/ZynAppointment.h"

class CZynAppointmentBaseStorage : public CObject
{
    DECLARE_DYNAMIC(CZynAppointmentBaseStorage)

public:
    // An appointment that was added is the storage's; an occurrence is gone then, its master knows of the change.
    virtual BOOL Add(CZynAppointment* appointment) = 0;
    // After its times changed. The old date is a hint; with `force` one that isn't there is added.
    virtual BOOL Update(CZynAppointment* appointment, const COleDateTime& oldDate, BOOL force) = 0;
    virtual BOOL Remove(CZynAppointment* appointment) = 0; // deletes it
    virtual BOOL RemoveAll() = 0;
    // Occurrences that it gets are the caller's, all others the storage's.
    virtual void Query(CZynAppointmentArray& appointments, const COleDateTime& from, const COleDateTime& to) = 0;
    virtual void QueryAll(CZynAppointmentArray& appointments) = 0; // appends: masters, no occurrences
    virtual BOOL IsEmpty() = 0;                                    // masters don't count
    virtual CZynAppointment* GetRecurrence(DWORD id) = 0;          // the master

    COLORREF m_clrBack = PlannerNoColor; // the planner's own colour
};

class CZynAppointmentStorage : public CZynAppointmentBaseStorage
{
    DECLARE_DYNCREATE(CZynAppointmentStorage)

public:
    ~CZynAppointmentStorage() override;

    BOOL Add(CZynAppointment* appointment) override;
    BOOL Update(CZynAppointment* appointment, const COleDateTime& oldDate, BOOL force) override;
    BOOL Remove(CZynAppointment* appointment) override;
    BOOL RemoveAll() override;
    void Query(CZynAppointmentArray& appointments, const COleDateTime& from, const COleDateTime& to) override;
    void QueryAll(CZynAppointmentArray& appointments) override;
    BOOL IsEmpty() override { return m_Days.empty(); }
    CZynAppointment* GetRecurrence(DWORD id) override;

    virtual BOOL AddRecurrence(CZynAppointment* appointment);
    virtual BOOL UpdateRecurrence(CZynAppointment* appointment, const COleDateTime& oldDate);
    virtual BOOL RemoveRecurrence(CZynAppointment* appointment);
    virtual BOOL RemoveRecurrences();

    BOOL m_bAutoDelete = TRUE; // it owns its appointments

private:
    friend class CZynAppointment; // leaves when it is deleted

    // One that ends on another day than it starts.
    struct Span {
        DATE start;
        DATE finish;
        DATE latestFinish;            // of this one and all before it: nothing before can reach further
        CZynAppointment* appointment; // null: it has left
    };

    void File(CZynAppointment* appointment);
    void Unfile(CZynAppointment* appointment);
    void Delete(CZynAppointment* appointment);
    void SortSpans();
    CZynRecurrence* GetRecurrenceOf(const CZynAppointment* occurrence); // of its master

    std::map<int, std::vector<CZynAppointment*>> m_Days; // by the day on which they start (GetDayNumber)
    std::vector<Span> m_Spans;
    size_t m_nSortedSpans = 0;                       // by their start; the others were added since
    std::map<DWORD, CZynAppointment*> m_Recurrences; // masters
    DWORD m_dwLastRecurrenceID = 0;
};

// What is known of a resource: a person, a room.
class CZynAppointmentBaseResourceInfo : public CObject
{
    DECLARE_DYNAMIC(CZynAppointmentBaseResourceInfo)

public:
    virtual CString GetDescription() const = 0; // its name
    virtual COleDateTime GetWorkStart() const = 0;
    virtual COleDateTime GetWorkEnd() const = 0;
};

class CZynAppointmentResourceInfo : public CZynAppointmentBaseResourceInfo
{
    DECLARE_DYNCREATE(CZynAppointmentResourceInfo)

public:
    CZynAppointmentResourceInfo() = default;
    // Without working hours the planner's hold.
    explicit CZynAppointmentResourceInfo(const CString& description, const COleDateTime& workStart = COleDateTime(),
                                         const COleDateTime& workEnd = COleDateTime())
        : m_strDescription(description), m_dtWorkStart(workStart), m_dtWorkEnd(workEnd)
    {
    }

    CString GetDescription() const override { return m_strDescription; }
    COleDateTime GetWorkStart() const override { return m_dtWorkStart; }
    COleDateTime GetWorkEnd() const override { return m_dtWorkEnd; }

private:
    CString m_strDescription;
    COleDateTime m_dtWorkStart;
    COleDateTime m_dtWorkEnd;
};

class CZynAppointmentBaseMultiStorage : public CZynAppointmentBaseStorage
{
    DECLARE_DYNAMIC(CZynAppointmentBaseMultiStorage)

public:
    // autoDelete: both objects go with the entry.
    virtual BOOL AddStorage(UINT id, CZynAppointmentBaseStorage* storage, CZynAppointmentBaseResourceInfo* info,
                            BOOL autoDelete) = 0;
    virtual BOOL RemoveStorage(UINT id) = 0;
    virtual CZynAppointmentBaseStorage* GetStorage(UINT id) = 0;
    virtual int GetResourceCount() = 0;
    virtual void GetResourceIDs(CArray<UINT, UINT>& ids) = 0; // ascending
    virtual CZynAppointmentBaseResourceInfo* GetResourceInfo(UINT id) = 0;
    virtual BOOL SetCurrentResourceID(UINT id) = 0; // 0: all
    virtual UINT GetCurrentResourceID() = 0;
    virtual BOOL HasResource(UINT id) = 0; // one without information doesn't count
};

class CZynAppointmentMultiStorage : public CZynAppointmentBaseMultiStorage
{
    DECLARE_DYNCREATE(CZynAppointmentMultiStorage)

public:
    ~CZynAppointmentMultiStorage() override;

    BOOL Add(CZynAppointment* appointment) override;
    BOOL Update(CZynAppointment* appointment, const COleDateTime& oldDate, BOOL force) override;
    BOOL Remove(CZynAppointment* appointment) override;
    BOOL RemoveAll() override;
    void Query(CZynAppointmentArray& appointments, const COleDateTime& from, const COleDateTime& to) override;
    void QueryAll(CZynAppointmentArray& appointments) override;
    BOOL IsEmpty() override;
    CZynAppointment* GetRecurrence(DWORD id) override;

    BOOL AddStorage(UINT id, CZynAppointmentBaseStorage* storage, CZynAppointmentBaseResourceInfo* info,
                    BOOL autoDelete) override;
    BOOL RemoveStorage(UINT id) override;
    CZynAppointmentBaseStorage* GetStorage(UINT id) override;
    int GetResourceCount() override { return int(m_Resources.size()); }
    void GetResourceIDs(CArray<UINT, UINT>& ids) override;
    CZynAppointmentBaseResourceInfo* GetResourceInfo(UINT id) override;
    BOOL SetCurrentResourceID(UINT id) override;
    UINT GetCurrentResourceID() override { return m_nCurrentResourceID; }
    BOOL HasResource(UINT id) override { return GetResourceInfo(id) != nullptr; }

private:
    struct Resource {
        CZynAppointmentBaseStorage* pStorage = nullptr;
        CZynAppointmentBaseResourceInfo* pInfo = nullptr;
        BOOL bAutoDelete = FALSE;
    };

    static void Delete(const Resource& resource);
    CZynAppointmentBaseStorage* GetStorageOf(const CZynAppointment* appointment);

    std::map<UINT, Resource> m_Resources;
    UINT m_nCurrentResourceID = 0;
};
