#pragma once

// Forgets how often commands were used, by which menus tell the rare ones.
void ResetCommandUsage();
