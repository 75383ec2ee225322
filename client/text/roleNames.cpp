/*
 * Offers the name lists of model/roleNames.h as tables that answer any index.
 */
#include "model/roleNames.h"

#include "client/text/gameString.h"

namespace GameString {

constinit const Texts FirstName = familyNames;
constinit const Texts MidName = givenNames;

}  // namespace GameString
