// Makes the object behind each kind of window; Peer::Open hands it to its parent widget.
#pragma once

#include "platform/com/Types.h"

namespace Toolkit {

class Peer;

Peer* NewStatic();
Peer* NewEdit(DWORD style);
Peer* NewButton(DWORD style);
Peer* NewComboBox();
Peer* NewDateTimePicker();
Peer* NewIPAddress();
Peer* NewTreeView();
Peer* NewListView();
Peer* NewTabControl();
Peer* NewToolBar();
Peer* NewStatusBar();
Peer* NewProgressBar();
Peer* NewSplitter();

} // namespace Toolkit
