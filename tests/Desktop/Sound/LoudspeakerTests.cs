using Quillfern.Desktop.Sound;
using Quillfern.Engine.Sound;

namespace Quillfern.Desktop.Tests.Sound;

public sealed class LoudspeakerTests
{
    [Theory]
    [InlineData(1, new short[] { 5, 5, -3, -3, 8, 8, 1, 1 })]
    [InlineData(2, new short[] { 5, -3, 8, 1 })]
    public void A_sound_is_fetched_from_the_disk_once_and_comes_from_both_sides(int channels, short[] played)
    {
        var fetched = 0;
        Assert.Equal(played, Loudspeaker.InTwoChannels(new SoundBuffer(Fetch, 4, channels, 44_100)));
        Assert.Equal(1, fetched);

        short[] Fetch()
        {
            fetched++;
            return [5, -3, 8, 1];
        }
    }
}
