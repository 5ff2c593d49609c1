# Reads the logs of all test programs: shows each failure in full, then the sum.
/^\[ RUN      \]/ { running = $4; said = ""; next }
/\[       OK \]/ { passed++; running = said = ""; next }
/\[  SKIPPED \] .*\(/ { running = said = ""; next }
/\[  FAILED  \] .*\([0-9]+ ms\)$/ {
  print said $0 "\n"
  failed++; running = said = ""
  next
}
# The end of a program. It may come amid a test, or with a fault of its own, such as a leak.
/^\[ .* ended with [0-9]+ \]$/ {
  if (running || ($5 != 0 && failed == before)) {
    print said (running ? "In " running ": " : "") $2, \
          ($5 == 124 ? "took too long" : "ended with " $5) "\n"
    failed++
  }
  before = failed; running = said = ""
  next
}
/^\[(-+|=+|  PASSED  )\]/ { next }
{ said = said $0 "\n" }
END {
  if (passed + failed == 0) print "No test has such a name."
  printf "%d passed, %d failed\n", passed, failed
  exit !passed || failed
}
