#include "runtime/widgets/Sprite.h"

#include <algorithm>
#include <array>
#include <vector>

#include "core/Text.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(Sprite, Widget)

void Sprite::Describe(ClassTable<Sprite>& t) {
  t.Field("picture", &Sprite::Picture, &Sprite::SetPicture);
  t.Field("atlas", &Sprite::AtlasName, &Sprite::SetAtlas);
  t.Field("sprite", &Sprite::SpriteName, &Sprite::SetSprite);
  t.Field("sliced", &Sprite::sliced)
      .Field("border", &Sprite::border)
      .Field("centre", &Sprite::centre);
  t.Field("blend", &Sprite::blend).Field("bottom", &Sprite::bottom);
  t.Field("sideways", &Sprite::sideways);
  t.Field("fill", &Sprite::fill).Field("amount", &Sprite::amount);
  t.Call("FitPicture", &Sprite::FitPicture).Call("SetPicture", &Sprite::SetPicture);
  t.Call("SetSprite", &Sprite::SetSprite).Call("SetAtlas", &Sprite::SetAtlas);
}

void Sprite::SetPicture(const std::string& name) {
  if (name == name_ && found_) return;
  name_ = name;
  found_ = false;
}

std::string Sprite::AtlasName() const {
  return name_.substr(0, name_.find_last_of('/') == name_.npos ? 0 : name_.find_last_of('/'));
}
void Sprite::SetAtlas(const std::string& name) { SetPicture(Str(name, "/", SpriteName())); }
std::string Sprite::SpriteName() const { return name_.substr(name_.find_last_of('/') + 1); }
void Sprite::SetSprite(const std::string& name) { SetPicture(Str(AtlasName(), "/", name)); }

void Sprite::Show(::Picture picture) {
  name_ = picture.Name();
  picture_ = picture;
  found_ = true;
}

::Picture Sprite::Shown() {
  // Looked up when needed: a template may set atlas and sprite one after the other.
  if (!found_) {
    picture_ = SpriteName().empty() || AtlasName().empty() ? ::Picture() : ::Picture::Find(name_);
    found_ = true;
  }
  return picture_;
}

void Sprite::FitPicture() {
  if (!Shown()) return;
  Vec2 natural = picture_.Size();
  if (IsSizedByScale())
    Owner()->SetScale(Vec3(natural, 1));
  else
    size = {};
}

void Sprite::Draw(Canvas& canvas) {
  ::Picture picture = Shown();
  if (!picture || amount <= 0) return;
  Canvas::Paint paint{colour, blend};
  Rect edges = sliced ? picture.Border() : Rect();
  if (bottom.a > 0) return DrawShaded(canvas, InUnits(), edges);
  if (edges == Rect()) {
    return canvas.DrawFilled(picture, Owner()->World(), Area(), fill, amount, paint);
  }
  Frame frame = InUnits();
  if (border != 1 && border > 0) {
    frame.place.x = frame.place.x * border, frame.place.y = frame.place.y * border;
    const Rect& area = frame.area;
    frame.area = {area.x / border, area.y / border, area.width / border, area.height / border};
  }
  if (amount >= 1) return canvas.DrawSliced(picture, frame.place, frame.area, paint, centre);
  // A bar with round ends keeps them, from a mere dot to its whole length.
  Rect shown = frame.area;
  Vec2 ends{edges.x + edges.width, edges.y + edges.height};
  float shrink =
      std::min({1.f, shown.width / std::max(1.f, ends.x), shown.height / std::max(1.f, ends.y)});
  switch (fill) {
    case Fill::Right:
    case Fill::Left:
      shown.width = Lerp(ends.x * shrink, shown.width, amount);
      if (fill == Fill::Left) shown.x = frame.area.Right() - shown.width;
      break;
    case Fill::Up:
    case Fill::Down:
      shown.height = Lerp(ends.y * shrink, shown.height, amount);
      if (fill == Fill::Down) shown.y = frame.area.Top() - shown.height;
      break;
    default:
      return canvas.DrawFilled(picture, frame.place, frame.area, fill, amount, paint);
  }
  canvas.DrawSliced(picture, frame.place, shown, paint, centre);
}

// In triangles, whose corners have colours of their own.
void Sprite::DrawShaded(Canvas& canvas, const Frame& frame, const Rect& edges) {
  Vec2 natural = picture_.Size();
  const Rect& area = frame.area;
  float shrink = std::min({1.f, area.width / std::max(1.f, edges.x + edges.width),
                           area.height / std::max(1.f, edges.y + edges.height)});
  std::array<float, 4> x{0, edges.x * shrink, area.width - edges.width * shrink, area.width};
  std::array<float, 4> y{0, edges.y * shrink, area.height - edges.height * shrink, area.height};
  std::array<float, 4> u{0, edges.x / natural.x, 1 - edges.width / natural.x, 1};
  std::array<float, 4> v{0, edges.y / natural.y, 1 - edges.height / natural.y, 1};
  std::vector<Canvas::Corner> corners;
  auto corner = [&](int column, int row) {
    Colour low = bottom.WithAlpha(bottom.a * colour.a);
    float along = sideways ? 1 - x[column] / std::max(1e-6f, area.width)
                           : y[row] / std::max(1e-6f, area.height);
    return Canvas::Corner{
        {area.x + x[column], area.y + y[row]}, {u[column], v[row]}, Lerp(low, colour, along)};
  };
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      if (row == 1 && column == 1 && !centre) continue;
      if (x[column + 1] <= x[column] || y[row + 1] <= y[row]) continue;
      Canvas::Corner a = corner(column, row), b = corner(column + 1, row),
                     c = corner(column + 1, row + 1), d = corner(column, row + 1);
      corners.insert(corners.end(), {a, b, c, a, c, d});
    }
  }
  canvas.DrawTriangles(picture_, frame.place, corners, blend);
}
