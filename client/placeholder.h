#pragma once
#include <memory>

#include "client/client.h"

// Stands in until the login scene does.
std::shared_ptr<Node> placeholderScene();
