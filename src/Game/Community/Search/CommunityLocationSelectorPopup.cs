using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Sounds;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Community;

public sealed record LocationChoice(CommunityLocation Now, Action<CommunityLocation> Choose) : IPopupArguments<CommunityLocationSelectorPopup>;

/// <summary>Lets the player choose the region of a club.</summary>
public sealed class CommunityLocationSelectorPopup : BasePopup<LocationChoice>
{
    /// <summary>Height from which on the list scrolls.</summary>
    private const float HIGHEST = 680;

    private ScrollWell? m_Well;

    protected override Node Build()
    {
        var list = new Column { Spacing = 8, FillsAcross = true, Size = new Vector2(600, 0) };
        foreach (var location in CommunityManager.Instance.Config.Locations) list.Add(Row(location));
        m_Well = null;
        if (list.PreferredSize.Y > HIGHEST)
        {
            (list.Anchor, list.Padding, list.Size) = (Anchors.TopLeft, 10, new Vector2(556, 0));
            m_Well = new ScrollWell { Size = new Vector2(600, HIGHEST), Content = { list } };
        }
        return new PopupPanel(Text.Key("CLUB_WHERE"), Hide)
        {
            Size = new Vector2(760, 0),
            Content = { new Column { Padding = new Edges(80, 104, 80, 56), FillsAcross = true, Content = { (Node?)m_Well ?? list } } },
        };
    }

    /// <summary>Scrolls to the region that is chosen now.</summary>
    protected override void OnAppeared()
    {
        if (m_Well?.Find(NameOf(Arguments.Now)) is { } now) m_Well.View.Reveal(now);
    }

    private static string NameOf(CommunityLocation location) => $"Location {location.CommunityLocationId}";

    private Sheet Row(CommunityLocation location)
    {
        var isChosen = location.CommunityLocationId == Arguments.Now.CommunityLocationId;
        return new Sheet(() => Choose(location))
        {
            Name = NameOf(location),
            Size = new Vector2(600, 76),
            IsLit = isChosen,
            Content =
            {
                new Label(Text.Key(location.NameLanguageKey), TextLook.DarkBold, 30) { MaxWidth = 440 },
                new Image("icons/check", 50) { Anchor = Anchors.Right, Pivot = Anchors.Centre, X = -50, Active = isChosen },
            },
        };
    }

    private void Choose(CommunityLocation location)
    {
        if (location.CommunityLocationId != Arguments.Now.CommunityLocationId) SoundManager.Instance.PlaySound(SoundNames.SELECT);
        Hide();
        Arguments.Choose(location);
    }
}
