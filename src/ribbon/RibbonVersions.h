#pragma once
// What users make of a ribbon goes by the numbers of its tabs and groups. In the next version of the program, or in
// another language, others may have these numbers, and the same ones may have other names. So the names and commands of
// all are stored as well, by which they are found again.

class CZynRibbonBar;
class CZynRibbonPanel;
struct CZynRibbonCustomizationInfo;

// By them a group is known that has another name now.
CString ListCommands(const CZynRibbonPanel& panel);

// The names and commands that the numbers belong to now
void NoteProgramParts(CZynRibbonCustomizationInfo& data, const CZynRibbonBar& bar);

// From the numbers and names of the version that has stored the data to those of now. What this one lacks waits for the
// next that has it.
void FollowProgramParts(CZynRibbonCustomizationInfo& data, const CZynRibbonBar& bar);
