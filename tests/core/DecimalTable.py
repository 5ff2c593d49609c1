#!/usr/bin/env python3
"""Writes DecimalTable.inc: sums, products, quotients and remainders worked out with fractions."""
import random
from fractions import Fraction

LIMIT = 2**96


def text(mantissa, scale):
    digits = str(abs(mantissa)).rjust(scale + 1, "0")
    sign = "-" if mantissa < 0 else ""
    return sign + (digits[:-scale] + "." + digits[-scale:] if scale else digits)


def fit(value, scale):
    """The most places, up to scale, that 96 bits hold, rounded half to even once."""
    for places in range(min(scale, 28), -1, -1):
        mantissa = round(value * 10**places)
        if abs(mantissa) < LIMIT:
            return mantissa, places
    return None


def quotient(a, sa, b, sb):
    value = Fraction(a, b) * Fraction(10) ** (sb - sa)
    plain = max(sa - sb, 0)
    exact = value * 10**plain
    if exact.denominator == 1 and abs(exact) < LIMIT:
        return int(exact), plain
    result = fit(value, 28)
    if result:
        mantissa, scale = result
        while scale > 0 and mantissa % 10 == 0:
            mantissa, scale = mantissa // 10, scale - 1
        return mantissa, scale


def remainder(a, sa, b, sb):
    scale = max(sa, sb)
    x, y = abs(a) * 10 ** (scale - sa), abs(b) * 10 ** (scale - sb)
    if x < y:
        return a, sa
    return (x % y) * (-1 if a < 0 else 1), scale


def number(rng):
    bits = rng.choice([4, 10, 31, 33, 63, 64, 65, 90, 96])
    mantissa = rng.choice([rng.getrandbits(bits), 2**bits - 1, 10 ** rng.randint(0, bits * 3 // 10)])
    return mantissa * rng.choice([1, 1, -1]), rng.choice([0, 0, 1, 2, rng.randint(0, 28), 28])


def main():
    rng = random.Random(7)
    with open("DecimalTable.inc", "w") as out:
        out.write("// a, b, a + b, a * b, a / b, a % b; written by DecimalTable.py\n")
        for _ in range(600):
            (a, sa), (b, sb) = number(rng), number(rng)
            b = b or 7
            x, y = Fraction(a, 10**sa), Fraction(b, 10**sb)
            results = [fit(x + y, max(sa, sb)), fit(x * y, sa + sb),
                       quotient(a, sa, b, sb), remainder(a, sa, b, sb)]
            cells = [text(a, sa), text(b, sb)] + [text(*r) if r else "too large" for r in results]
            out.write("{" + ", ".join(f'"{cell}"' for cell in cells) + "},\n")


main()
