using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Net.Pictures;
using Quillfern.Protocol.Lobby;

namespace Quillfern.GameBase.Tables.View;

/// <summary>The picture and the emblems that the server puts on a table's cloth. A picture that can't be loaded is left out.</summary>
internal sealed class ClothOverlay : Node
{
    private const float EMBLEM = 150, FROM_MIDDLE = 470, FAINT = 0.4f;

    private readonly Image m_Own = new() { Scaling = Scaling.Stretched };

    /// <summary>The emblems, without the other pictures.</summary>
    private readonly Node m_Emblems = new();

    /// <param name="isPoker">Whether poker is played at the table. At blackjack, the rules can be printed in the middle of the cloth.</param>
    public ClothOverlay(TournamentVisuals look, bool isPoker)
    {
        Add(m_Emblems);
        if (look.TournamentSpecial || !isPoker) Cover(m_Own, look.TableSpriteUrl);
        if (!isPoker) Cover(new Image(), look.GardenUrl);
        Lay(look.TableLogoLeftUrl, look.TableLogoLeftColor, -FROM_MIDDLE);
        Lay(look.TableLogoRightUrl, look.TableLogoRightColor, FROM_MIDDLE);
    }

    /// <summary>Puts the picture exactly over the cloth, whatever the shape of the window.</summary>
    public void Place(Vector2 at, Vector2 size, bool isTall)
    {
        (Position, m_Own.Size) = (at, size);
        // In tall windows the table is too narrow for the emblems.
        m_Emblems.Active = !isTall;
    }

    /// <summary>Lets the emblems light up and grow for a moment.</summary>
    public void Celebrate()
    {
        foreach (var emblem in m_Emblems.Children)
        {
            emblem.TweenAlpha(1, 0.2f).OnComplete(() => emblem.TweenAlpha(FAINT, 0.6f).Delay(1.4f));
            emblem.TweenScale(1.3f, 0.25f, Ease.OutBack).OnComplete(() => emblem.TweenScale(1, 0.6f, Ease.InOutSine).Delay(1.2f));
        }
    }

    private async void Cover(Image place, string address)
    {
        if (address.Length == 0 || await DownloadManager.Instance.GetPicture(address) is not { } picture || IsDestroyed) return;
        place.Picture = picture;
        Insert(place == m_Own ? 0 : m_Emblems.ChildIndex, place);
    }

    private async void Lay(string address, string colour, float x)
    {
        var emblem = new Image { Size = new Vector2(EMBLEM), X = x, Alpha = FAINT, Tint = Colour.TryParse(colour, out var read) ? read : Colour.White };
        m_Emblems.Add(emblem);
        if (address.Length > 0 && await DownloadManager.Instance.GetPicture(address) is { } picture && !IsDestroyed)
            (emblem.Picture, emblem.Size) = (picture, new Vector2(EMBLEM));
    }
}
