using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Core.Player;
using Quillfern.Game.Poker.View;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Hud;

/// <summary>The player's face and level, and how far it is to the next.</summary>
public sealed class ProfileBadge : Node
{
    private readonly Label m_Level = new("", TextLook.Light, 24) { Position = new Vector2(48, -42) };
    private readonly ProgressBar m_Bar = new(300, 22) { FillPicture = "ui/progress_fill_fern", Position = new Vector2(240, -43), ShowsText = false };
    private readonly Label m_Experience = new("", TextLook.Light, 20) { Pivot = Anchors.Left, Position = new Vector2(402, -43) };

    public ProfileBadge()
    {
        Size = new Vector2(158, 158);
        Add(new Image(PlayerPictures.Of((int)UserManager.Instance.Information.UserID, "")) { Size = new Vector2(116) });
        Add(new Image("ui/avatar_frame", 158));
        Add(new Image("ui/level_mark", 56) { Position = new Vector2(48, -40) });
        Add(m_Level);
        Add(m_Bar);
        Add(m_Experience);
    }

    protected override void OnEnable()
    {
        UserEvents.OnExperienceChanged += Follow;
        Show();
    }

    protected override void OnDisable() => UserEvents.OnExperienceChanged -= Follow;

    private void Follow(ExperienceData change) => Show();

    private void Show()
    {
        var user = UserManager.Instance.Information;
        var needed = LevelManager.Instance.GetLevelData(user.Level)?.ExperienceNeeded ?? 0;
        m_Level.Text = user.Level.ToString();
        m_Bar.Active = m_Experience.Active = needed > 0;
        m_Bar.SetProgress(user.GetExperience(), needed);
        m_Experience.Text = $"{Amounts.StringFormatCurrencyWithoutSymbol(user.GetExperience())} / {Amounts.StringFormatCurrencyWithoutSymbol(needed)}";
    }
}
