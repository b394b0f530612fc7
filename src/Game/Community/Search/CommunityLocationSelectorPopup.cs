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
    protected override Node Build()
    {
        var list = new Column { Spacing = 8, Padding = new Edges(80, 104, 80, 56), FillsAcross = true };
        foreach (var location in CommunityManager.Instance.Config.Locations) list.Add(Row(location));
        return new PopupPanel(Text.Key("CLUB_WHERE"), Hide) { Size = new Vector2(760, 0), Content = { list } };
    }

    private Sheet Row(CommunityLocation location)
    {
        var isChosen = location.CommunityLocationId == Arguments.Now.CommunityLocationId;
        return new Sheet(() => Choose(location))
        {
            Name = $"Location {location.CommunityLocationId}",
            Size = new Vector2(600, 76),
            IsLit = isChosen,
            Content =
            {
                new Label(Text.Key(location.NameLanguageKey), TextLook.DarkBold, 30) { MaxWidth = 440 },
                new Image("icons/check", 50) { X = 250, Active = isChosen },
            },
        };
    }

    private void Choose(CommunityLocation location)
    {
        SoundManager.Instance.PlaySound(SoundNames.SELECT);
        Hide();
        Arguments.Choose(location);
    }
}
