#pragma once

// Stands in for the publisher's consent library: asks, and remembers the answer in the preferences store.
namespace ConsentActivity {

void showchoiceDialogView();

}  // namespace ConsentActivity
