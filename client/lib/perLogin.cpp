/*
 * Walks the chain that the constructors linked and empties each holder.
 */
#include "client/lib/perLogin.h"

constinit PerLoginBase* PerLoginBase::first = nullptr;

void forgetPlayer() {
    for (PerLoginBase* each = PerLoginBase::first; each; each = each->next_) each->forget();
}
