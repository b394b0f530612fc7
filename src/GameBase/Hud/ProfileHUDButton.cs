using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Hud;

/// <summary>The player's portrait and level, and the progress to the next level. Opens their profile.</summary>
public sealed class ProfileHUDButton : Pressable
{
    private readonly Picture m_Ring = Stage.Current.Host.Pictures["ui/avatar_frame"];
    private readonly Node m_Face;
    private readonly LevelMark m_Level = new(56) { Position = new Vector2(48, -40) };
    private readonly ProgressBar m_Bar = new(232, 22) { FillPicture = "ui/progress_fill_fern", Position = new Vector2(206, -62), ShowsText = false };
    private readonly Label m_Experience = new("", TextLook.Light, 20) { Pivot = Anchors.Left, Position = new Vector2(332, -62) };

    public ProfileHUDButton()
    {
        Size = new Vector2(158);
        m_Face = new Node
        {
            Content =
            {
                // Visible until the portrait has been loaded.
                new Image("ui/avatar_blank", 116),
                new Portrait(UserManager.Instance.Information.UserID, UserManager.Instance.Information.Avatar, 116),
                new Image(m_Ring) { Size = Size },
                Features.Bring(static feature => feature.OnPortrait).ToArray(),
                m_Level,
            },
        };
        Add(m_Bar);
        Add(m_Experience);
        Add(m_Face);
    }

    protected override void OnPress() => HUDEvents.OnFacePressed.Raise(UserManager.Instance.Information.UserID, "");
    protected override void OnMoved() => m_Face.Scale = new Vector2(1 - 0.04f * Down);

    protected override void DrawOver(Painter painter)
    {
        base.DrawOver(painter);
        if (!IsHovered) return;
        painter.Light = true;
        painter.Draw(m_Ring, Box, Colour.White.Fade(0.12f));
        painter.Light = false;
    }

    protected override void OnEnable()
    {
        HearAny(UserEvents.OnExperienceChanged, Show);
        Show();
    }

    private void Show()
    {
        var user = UserManager.Instance.Information;
        var needed = LevelManager.Instance.GetLevelData(user.Level)?.ExperienceNeeded ?? 0;
        m_Level.Level = user.Level;
        m_Bar.Active = m_Experience.Active = needed > 0;
        var isHighest = LevelManager.Instance.IsHighest(user.Level);
        m_Bar.SetProgress(user.GetExperience(), isHighest ? 0 : needed);
        m_Experience.Text = isHighest
            ? Text.Key("HIGHEST_LEVEL")
            : $"{Amounts.Written(user.GetExperience())} / {Amounts.Written(needed)}";
    }
}
