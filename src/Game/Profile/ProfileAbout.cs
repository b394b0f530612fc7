using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Profile;

/// <summary>The sheet on the left of each profile: face, name and chips. What stands under them depends on whose profile it is.</summary>
internal sealed class ProfileAbout : Frame
{
    private const float WIDTH = 360;

    public ProfileAbout(PlayerProfile profile, Node end) : base("ui/frame_sheet")
    {
        Size = new Vector2(408, 732);
        Add(new Image("fx/rays", 380) { Y = 218, Alpha = 0.35f, Tint = "#F2C264" });
        Add(new Face(profile.UserId, profile.Avatar, 264, profile.Level) { Y = 218 });
        Add(new Label(Words.ReformatName(profile.Name), TextLook.DarkBold, 38) { Name = "PlayerName", Y = 52, MaxWidth = WIDTH });
        Add(new Label(Text.Key("AT_THE_TABLES_SINCE", ("DATE", SinceOf(profile))), TextLook.Faint, 22) { Y = 12, MaxWidth = WIDTH });
        Add(new Frame("ui/hud_counter")
        {
            Size = new Vector2(308, 62),
            Position = new Vector2(12, -48),
            Content =
            {
                new Image("icons/chips", 84) { Anchor = Anchors.Left, Pivot = Anchors.Centre, X = 14 },
                new Label(Amounts.StringFormatCurrencyWithoutSymbol(profile.Chips), TextLook.Gold, 32) { Name = "PlayerChips", X = 20, MaxWidth = 210 },
            },
        });
        Add(end);
    }

    private static string SinceOf(PlayerProfile profile) =>
        Times.ConvertedDateTime(DateTimeOffset.FromUnixTimeSeconds(profile.CreationDate).LocalDateTime, "MMMM yyyy");
}
