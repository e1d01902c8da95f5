<xsl:stylesheet version="1.0" xmlns:xsl="http://www.w3.org/1999/XSL/Transform" xmlns="http://www.w3.org/1999/xhtml">
  <xsl:variable name="shows-localization" select="/edition/showComponentLocalization = 'true'"/>

  <xsl:template name="general-observations">
    <xsl:for-each select="$visited/visitComments/visitComment[type = 'N']">
      <h3>Observation générale :</h3>
      <xsl:apply-templates select="comment" mode="paragraph"/>
    </xsl:for-each>
  </xsl:template>

  <xsl:template name="rooms">
    <div class="rooms">
      <xsl:call-template name="tables">
        <xsl:with-param name="of" select="$visited/visitRooms/visitRoom"/>
      </xsl:call-template>
    </div>
  </xsl:template>

  <xsl:template match="visitRoom" mode="table">
    <xsl:variable name="remarks" select="visitComments/visitComment[type = 'N']/comment"/>
    <xsl:variable name="text"><xsl:copy-of select="$remarks"/></xsl:variable>
    <xsl:variable name="line-breaks" select="string-length($text) - string-length(translate($text, '&lt;', ''))"/>
    <!--
      The head is repeated on each page that the room goes on to, unless it is higher than a quarter of the page. So a
      long text begins the body.
    -->
    <xsl:variable name="is-long" select="string-length($text) + 40 * $line-breaks &gt; 250"/>
    <table class="observations">
      <thead>
        <tr class="room top">
          <td colspan="2">
            <div class="hold"/>
            <xsl:apply-templates select="room" mode="name"/>
          </td>
          <xsl:call-template name="findings">
            <xsl:with-param name="remarks" select="$remarks[not($is-long)]"/>
          </xsl:call-template>
        </tr>
        <tr>
          <th class="w20">Corps d'état</th>
          <th class="w20">Composant</th>
          <th class="state">Etat</th>
          <xsl:if test="$shows-localization">
            <th class="w15">Localisation</th>
          </xsl:if>
          <th>Observations</th>
        </tr>
      </thead>
      <tbody>
        <xsl:if test="$is-long">
          <tr>
            <td colspan="{4 + $shows-localization}">
              <div class="hold"/>
              <xsl:apply-templates select="$remarks" mode="paragraph"/>
            </td>
          </tr>
        </xsl:if>
        <xsl:for-each select="visitRoomBuildingTrades/visitRoomBuildingTrade">
          <xsl:call-template name="trade-rows"/>
        </xsl:for-each>
      </tbody>
    </table>
  </xsl:template>

  <xsl:template name="trade-rows">
    <xsl:variable name="components" select="visitRoomComponents/visitRoomComponent"/>
    <tr>
      <td rowspan="{count($components) + 1}">
        <xsl:if test="last() &gt; 1"><div class="hold"/></xsl:if>
        <xsl:apply-templates select="buildingTrade" mode="main-trade"/>
      </td>
      <td/>
      <xsl:call-template name="findings"/>
    </tr>
    <xsl:for-each select="$components">
      <tr>
        <td>
          <div class="hold"/>
          <xsl:apply-templates select="component" mode="name"/>
        </td>
        <xsl:call-template name="findings"/>
      </tr>
    </xsl:for-each>
  </xsl:template>

  <xsl:template match="*" mode="main-trade">
    <xsl:apply-templates select="buildingTradeParent/label | label[not(string(../buildingTradeParent))]"/>
  </xsl:template>

  <!-- The last cells of a room, a trade or a component. -->
  <xsl:template name="findings">
    <xsl:param name="remarks" select="visitComments/visitComment[type = 'N']/comment"/>
    <td><xsl:apply-templates select="generalState/label"/></td>
    <xsl:if test="$shows-localization">
      <td><xsl:apply-templates select="localization[not(code = 'BT')]/label"/></td>
    </xsl:if>
    <td><xsl:apply-templates select="$remarks" mode="paragraph"/></td>
  </xsl:template>
</xsl:stylesheet>
