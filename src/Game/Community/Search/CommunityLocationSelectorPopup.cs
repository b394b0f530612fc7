using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Community;

public sealed record LocationChoice(CommunityLocation Now, Action<CommunityLocation> Choose) : IPopupArguments<CommunityLocationSelectorPopup>;

/// <summary>Lets the player choose the region of a club, and confirm it.</summary>
public sealed class CommunityLocationSelectorPopup : BasePopup<LocationChoice>
{
    /// <summary>Height from which on the list scrolls.</summary>
    private const float HIGHEST = 560;

    private readonly List<(CommunityLocation Location, Sheet Row, Node Check)> m_Rows = [];
    private ScrollWell? m_Well;
    private CommunityLocation? m_Chosen;

    protected override Node Build()
    {
        var list = new Column { Spacing = 8, FillsAcross = true, Size = new Vector2(600, 0) };
        m_Rows.Clear();
        foreach (var location in CommunityManager.Instance.Config.Locations) list.Add(Row(location));
        Mark(Arguments.Now);
        m_Well = null;
        if (list.PreferredSize.Y > HIGHEST)
        {
            (list.Anchor, list.Padding, list.Size) = (Anchors.TopLeft, 10, new Vector2(556, 0));
            m_Well = new ScrollWell { Size = new Vector2(600, HIGHEST), Content = { list } };
        }
        return new PopupPanel(Text.Key("CLUB_WHERE"), Hide)
        {
            Size = new Vector2(760, 0),
            Content =
            {
                new Column
                {
                    Padding = new Edges(80, 104, 80, 56),
                    Spacing = 24,
                    Content =
                    {
                        (Node?)m_Well ?? list,
                        new Button("ui/btn_orange", Text.Key("SELECT"), Confirm, 42) { Name = "SelectLocationButton", Size = new Vector2(400, 108) },
                    },
                },
            },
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
        var check = new Image("icons/check", 50) { Anchor = Anchors.Right, Pivot = Anchors.Centre, X = -50 };
        var row = new Sheet(() => Mark(location))
        {
            Name = NameOf(location),
            Size = new Vector2(600, 76),
            Content =
            {
                new Label(Text.Key(location.NameLanguageKey), TextLook.DarkBold, 30) { MaxWidth = 440 },
                check,
            },
        };
        m_Rows.Add((location, row, check));
        return row;
    }

    private void Mark(CommunityLocation chosen)
    {
        m_Chosen = chosen;
        foreach (var (location, row, check) in m_Rows) row.IsLit = row.IsSilent = check.Active = location.CommunityLocationId == chosen.CommunityLocationId;
    }

    private void Confirm()
    {
        Hide();
        if (m_Chosen is { } chosen) Arguments.Choose(chosen);
    }
}
