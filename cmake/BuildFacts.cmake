# Writes BuildFacts.h, when it would change, and the interface's hash for packages.
set(all "${FLAGS}")
foreach(header ${HEADERS})
    file(SHA256 ${header} hash)
    string(APPEND all ${hash})
endforeach()
string(SHA256 interface "${all}")
file(READ ${FACTS}/signing-key.pem key)
file(WRITE ${FACTS}/interface.txt ${interface})
file(WRITE ${FACTS}/BuildFacts.h.new "#pragma once

/// What this build was made with.
namespace BuildFacts
{
inline constexpr char interface[] = \"${interface}\";
inline constexpr char signingKey[] = R\"(${key})\";
} // namespace BuildFacts
")
file(COPY_FILE ${FACTS}/BuildFacts.h.new ${FACTS}/BuildFacts.h ONLY_IF_DIFFERENT)
